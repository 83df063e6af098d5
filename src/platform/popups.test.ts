import { expect, test } from 'vitest'
import { bare } from '../../test/bare'
import { startPages } from './pages'
import { openPopup } from './popups'
import { prompts } from './prompts'

test('a tap on what opens a popup says so where its code does not come', async () => {
  startPages(bare('pages/a'), 'pages/a')
  expect(await openPopup(() => Promise.reject(new TypeError('offline')))).toBeUndefined()
  expect(prompts.toast?.text).toBe('网络请求出错，请重试')
})
