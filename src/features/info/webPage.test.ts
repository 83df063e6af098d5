import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('a page of somebody else stands under its own name, and has to ask for everything', async () => {
  const app = await openApp('pages/subPages/webview/webview?urlsrc=https%3A%2F%2Fshop.invalid%2F')
  await app.see('shop.invalid')
  expect(app.window.document.querySelector('iframe')?.allow).toBe('fullscreen')
})

test('a page of the server may be named from its root', async () => {
  const app = await openApp('pages/subPages/webview/webview?urlsrc=.%2Findex.php%3Fi%3D1%26do%3Dx')
  expect(app.window.document.querySelector('iframe')?.src).toBe(`${location.origin}/index.php?i=1&do=x`)
})
