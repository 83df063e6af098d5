import { expect, test } from 'vitest'
import { openApp } from './app'

test('a film goes to the server from where it lies on the phone, and is given up once nothing moves', async () => {
  const sent: object[] = []
  const data = { img: btoa('/film.mov'), image: btoa('/film.mov') }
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
  for (let minute = 0; minute < 20; minute += 4) {
    await app.pass(4 * 60_000)
    app.tell('FileTransfer.progress')
  }
  expect(app.text()).toContain('上传中')
  await app.pass(5 * 60_000)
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

test('a card goes to WeChat with a small picture, or without one that cannot be had', async () => {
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
    share.img = img
    await app.tap('发给微信好友')
    await expect.poll(() => cards).toHaveLength(1)
    const { description, thumbUrl } = cards.pop()!
    expect(new TextEncoder().encode(description)).toHaveLength(1024)
    if (picture) expect(thumbUrl).toMatch(picture)
    else expect(thumbUrl).toBeUndefined()
  }
})
