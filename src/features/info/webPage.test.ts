/*
 * Tests which address the web page component puts in its frame, and what the frame is allowed to
 * do.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('an external page shows its host name and gets no permission except fullscreen', async () => {
  const app = await openApp('pages/subPages/webview/webview?urlsrc=https%3A%2F%2Fshop.invalid%2F')
  await app.see('shop.invalid')
  expect(app.window.document.querySelector('iframe')?.allow).toBe('fullscreen')
})

test.each([
  ["a relative address opens on the app's own server", './index.php?i=1&do=x', '/index.php?i=1&do=x'],
  ['a backslash in an address never leads to another host', '\\@shop.invalid', '/@shop.invalid'],
])('%s', async (_, asked, opened) => {
  const urlsrc = asked.startsWith('.') ? asked : location.origin + asked
  const app = await openApp(`pages/subPages/webview/webview?urlsrc=${encodeURIComponent(urlsrc)}`)
  expect(app.window.document.querySelector('iframe')?.getAttribute('src')).toBe(location.origin + opened)
})
