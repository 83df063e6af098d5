/*
 * Runs pages of the app with simulated phone plugins and checks what the app hands to them and
 * what the user then sees. The handlers given to `openApp` under "Plugin.method" answer the app's
 * calls, and some also record them in an array for the test to check. A handler that throws makes
 * the plugin call fail. `app.pass` moves the clock, so timeouts don't take real time.
 */
import { expect, test } from 'vitest'
import type { City } from '../demo/city/city'
import { openApp } from './app'

test('a video is uploaded from its file on the phone, and times out after an hour', async () => {
  const sent: object[] = []
  const data = { img: btoa('/film.mov'), image: btoa('/film.mov') }
  // `sent.push` returns the new length, so the first upload gets `answers[0]`, which never
  // settles, and the second gets `answers[1]`, whose server reply is JSON text inside the plugin's
  // result.
  const answers = [new Promise(() => {}), { responseCode: 200, response: JSON.stringify({ errno: 0, data }) }]
  const app = await openApp('parts?name=Forms', undefined, {
    phone: {
      'ActionSheet.showActions': () => ({ index: 1 }),
      'Camera.chooseFromGallery': () => ({ results: [{ uri: '/data/cache/lake.mov' }] }),
      'FileTransfer.uploadFile': (options) => answers[sent.push(options) - 1],
    },
  })
  await app.tap('上传视频')
  await expect.poll(() => sent).toHaveLength(1)
  await app.pass(20 * 60_000)
  expect(app.text()).toContain('上传中')
  // 20 + 40 minutes reach the hour, while the message above was still there after 20.
  await app.pass(40 * 60_000)
  await app.see('上传失败')
  await app.tap('确定')
  await app.tap('上传视频')
  await app.see('服务器保存：/film.mov')
  expect(sent[1]).toMatchObject({
    url: expect.stringContaining('&do=uploadFiles&upload_type=1&is_base=1'),
    path: 'file:///data/cache/lake.mov',
    mimeType: 'video/quicktime',
  })
})

test('a picture upload without a response times out after a minute', async () => {
  const never = (city: City) => void city.replies.set('&do=uploadFiles', () => new Promise(() => {}))
  const app = await openApp('parts?name=Forms', never, {
    phone: {
      'ActionSheet.showActions': () => ({ index: 1 }),
      'Camera.chooseFromGallery': () => ({ results: [{ webPath: '/pictures/goods/coin.png' }] }),
    },
  })
  await app.tapLast('上传图片', '张数不限，一次最多九张')
  await expect.poll(() => app.sent('&do=uploadFiles')).toHaveLength(1)
  await app.pass(59_000)
  expect(app.text()).toContain('上传中...')
  await app.pass(2000)
  await app.see('上传失败')
})

test("a WeChat share includes a small picture, or none if the picture can't load", async () => {
  const cards: { description: string; thumbUrl?: string }[] = []
  const share = { title: '湖滨', desc: '🌊'.repeat(2000), img: '' }
  const app = await openApp(
    'parts?name=Prompts',
    (city) => city.replies.set('&do=Shareinfo', () => Response.json({ errno: 0, data: share })),
    { phone: { 'CapacitorWechat.share': (card) => void cards.push(card) } },
  )
  for (const [img, picture] of [
    ['/pictures/scenes/lake.svg', /^data:image\/jpeg/],
    ['/none.png', undefined],
    ['', undefined],
  ] as const) {
    // The reply serializes this same object for each request, so the next share gets the new
    // `img`.
    share.img = img
    await app.tap('发给微信好友')
    await expect.poll(() => cards).toHaveLength(1)
    // Taking the card out lets the next round wait for exactly one new card.
    const { description, thumbUrl } = cards.pop()!
    // The limit counts UTF-8 bytes, not characters: a wave takes 4 bytes, so 256 of the 2000 fit.
    expect(new TextEncoder().encode(description)).toHaveLength(1024)
    if (picture) expect(thumbUrl).toMatch(picture)
    else expect(thumbUrl).toBeUndefined()
  }
})

const webPage = (url: string) => `pages/subPages/webview/webview?urlsrc=${encodeURIComponent(url)}`

test("a link opens in the phone's browser, or the user is told that there is none", async () => {
  const opened: string[] = []
  const refuse = ({ url }: { url: string }) => {
    opened.push(url)
    throw new Error('refused')
  }
  const app = await openApp(webPage('https://news.example/新闻 1?off=10%25'), undefined, {
    phone: { 'InAppBrowser.openInSystemBrowser': refuse, 'InAppBrowser.openInExternalBrowser': refuse },
  })
  await app.see('没有能打开网页的浏览器')
  // The Chinese characters and the space are escaped, but `%25` must not become `%2525`.
  const written = 'https://news.example/%E6%96%B0%E9%97%BB%201?off=10%25'
  expect(opened).toEqual([written, written])
})

test("signing out clears the data of the platform's web pages", async () => {
  const cleared: boolean[] = []
  const imgPrefix = 'https://own.example/'
  const app = await openApp(
    'pages/mainPages/userset/userset',
    (city) => city.replies.set('&do=GetimgPrefix', () => Response.json({ errno: 0, data: { imgPrefix } })),
    { phone: { 'InAppBrowser.openInWebView': ({ options }) => void cleared.push(options.clearCache) } },
  )
  async function look() {
    const count = cleared.length
    await app.visit(webPage('https://own.example/shop'))
    await expect.poll(() => cleared).toHaveLength(count + 1)
    // The next visit has to start with the previous browser closed.
    app.emitPluginEvent('InAppBrowser.browserClosed')
    await app.settle()
  }
  await look()
  await look()
  await app.visit('pages/mainPages/userset/userset')
  await app.tap('退出登录')
  await app.see('退出成功')
  await look()
  // The first look clears the data, the second keeps it, and the one after signing out clears it
  // again.
  expect(cleared).toEqual([true, false, true])
})
