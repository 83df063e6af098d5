/*
 * Opens the menus of the sample cards one after another and checks which cards have one open,
 * after a tap on another card, on a menu item and outside.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('only one card menu is open at a time, and a tap outside closes it', async () => {
  const app = await openApp('parts?name=CardWithMenu')
  // A menu counts as open while its card contains a `nav`.
  const open = () =>
    [...app.window.document.querySelectorAll<HTMLElement>('article:has(nav)')].map(
      (row) => row.innerText.split('\n')[0],
    )
  await app.tap('更多操作', '湖景大床房')
  expect(open()).toEqual(['湖景大床房'])
  await app.tap('更多操作', '临街双床房')
  expect(open()).toEqual([expect.stringContaining('临街双床房')])
  await app.tap('下架')
  await app.see('下架')
  expect(open()).toEqual([])
  await app.tap('湖景大床房')
  await app.tap('CardWithMenu')
  expect(open()).toEqual([])
})
