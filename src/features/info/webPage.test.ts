import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('a page of somebody else stands under its own name, and has to ask for everything', async () => {
  const app = await openApp('pages/subPages/webview/webview?urlsrc=https%3A%2F%2Fshop.invalid%2F')
  await app.see('shop.invalid')
  expect(app.window.document.querySelector('iframe')?.allow).toBe('fullscreen')
})

test.each([
  ['a page of the server may be named from its root', './index.php?i=1&do=x', '/index.php?i=1&do=x'],
  ['the address opens as it was read, so that no phone finds another host in it', '\\@shop.invalid', '/@shop.invalid'],
])('%s', async (_, asked, opened) => {
  const urlsrc = asked.startsWith('.') ? asked : location.origin + asked
  const app = await openApp(`pages/subPages/webview/webview?urlsrc=${encodeURIComponent(urlsrc)}`)
  expect(app.window.document.querySelector('iframe')?.getAttribute('src')).toBe(location.origin + opened)
})
