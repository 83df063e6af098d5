/*
 * Tests that the editor keeps an unfinished text when it is closed by the mask, and hands it over
 * on 完成.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

test('a draft outlives a tap beside the editor, and goes to the form when it is finished', async () => {
  const app = await openApp('parts?name=JinEdit')
  const document = app.frame.contentDocument!
  const text = () => document.querySelector<HTMLElement>('.ql-editor')
  const shown = () => document.querySelector('.rich')!.innerHTML
  const before = shown()

  await app.tap('详情编辑')
  await app.see('完成')
  text()!.querySelector('p')!.append('欢迎到店品尝')
  await app.settle()
  document.querySelector<HTMLElement>('.mask')!.click()
  await app.settle()
  expect(shown()).toBe(before)

  await app.tap('详情编辑')
  await app.tap('完成')
  // Nothing was typed after reopening, so the added words can come only from the kept draft.
  expect(shown()).toBe(before.replace('</strong>。', '</strong>。欢迎到店品尝'))
})
