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
