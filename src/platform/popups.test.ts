import { expect, test } from 'vitest'
import { createEmptyPages } from '../../test/emptyPages'
import { closeOverlay, openInitialPages } from './history'
import { topPage } from './pageStack'
import { openPopup, waitUnlessCancelled } from './popups'
import { prompts, withLoading } from './prompts'

test('a tap on what opens a popup says so where its code does not come', async () => {
  openInitialPages(createEmptyPages('pages/a'), 'pages/a')
  expect(await openPopup(() => Promise.reject(new TypeError('offline')))).toBeUndefined()
  expect(prompts.toast?.text).toBe('网络请求出错，请重试')
})

test('going back calls off what is asked on the way of something else, and leaves the page open', async () => {
  openInitialPages(createEmptyPages('pages/a'), 'pages/a')
  const asked = withLoading('正在提交订单...', () => waitUnlessCancelled(new Promise(() => {})))
  expect(closeOverlay(topPage()!)).toBe(true)
  expect(await asked).toBe(false)
})
