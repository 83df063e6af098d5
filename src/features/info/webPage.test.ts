import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('a page of the server may be named from its root', async () => {
  const app = await openApp('pages/subPages/webview/webview?urlsrc=.%2Findex.php%3Fi%3D1%26do%3Dx')
  expect(app.window.document.querySelector('iframe')?.src).toBe(`${location.origin}/index.php?i=1&do=x`)
})
