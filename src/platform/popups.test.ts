import { expect, test } from 'vitest'
import { bare } from '../../test/bare'
import { closeOverlay, startPages } from './history'
import { topPage } from './pageStack'
import { openPopup, untilCalledOff } from './popups'
import { prompts, whileLoading } from './prompts'

test('a tap on what opens a popup says so where its code does not come', async () => {
  startPages(bare('pages/a'), 'pages/a')
  expect(await openPopup(() => Promise.reject(new TypeError('offline')))).toBeUndefined()
  expect(prompts.toast?.text).toBe('网络请求出错，请重试')
})

test('going back calls off what is asked on the way of something else, and leaves the page open', async () => {
  startPages(bare('pages/a'), 'pages/a')
  const asked = whileLoading('正在提交订单...', () => untilCalledOff(new Promise(() => {})))
  expect(closeOverlay(topPage()!)).toBe(true)
  expect(await asked).toBe(false)
})
