/*
 * Checks how popups and loading covers end when things go wrong: a failed import resolves to
 * undefined with a toast, and going back resolves the wait to false.
 */
import { expect, test } from 'vitest'
import { createEmptyPages } from '../../test/emptyPages'
import { closeOverlay, openInitialPages } from './history'
import { topPage } from './pageStack'
import { openPopup, waitUnlessCancelled } from './popups'
import { prompts, withLoading } from './prompts'

test('an error message appears if the code of a popup fails to load', async () => {
  openInitialPages(createEmptyPages('pages/a'), 'pages/a')
  expect(await openPopup(() => Promise.reject(new TypeError('offline')))).toBeUndefined()
  expect(prompts.toast?.text).toBe('网络请求出错，请重试')
})

test('going back during loading cancels the wait, and keeps the page open', async () => {
  openInitialPages(createEmptyPages('pages/a'), 'pages/a')
  // The inner promise never settles, so only cancelling can end this. Both loading entries are in
  // place before the next line runs.
  const asked = withLoading('正在提交订单...', () => waitUnlessCancelled(new Promise(() => {})))
  expect(closeOverlay(topPage()!)).toBe(true)
  expect(await asked).toBe(false)
})
