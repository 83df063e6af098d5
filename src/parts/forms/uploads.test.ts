import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const sample = 'parts?name=Forms'

test('pictures keep their stored paths beside them', async () => {
  const app = await openApp(sample)
  await app.choose('上传图片')
  expect(app.sent('&do=uploadFiles')).toEqual([])
  await app.choose('上传图片', 'new.png')
  await app.see('服务器保存：goods/1.png、goods/2.png、/pictures/uploads/')
  const remove = app.frame.contentDocument!.querySelectorAll<HTMLElement>('[aria-label="删除图片"]')
  remove[1].click()
  await app.see('服务器保存：goods/1.png、/pictures/uploads/')
})

test('of two pictures that look the same, the one that is tapped goes', async () => {
  const app = await openApp(sample, (city) => {
    const stored = ['a.png', 'b.png']
    city.replies.set('&do=uploadFiles', () =>
      Response.json({ errno: 0, data: { img: '/pictures/scenes/lake.png', image: stored.shift() } }),
    )
  })
  const remove = (at: number) =>
    app.frame.contentDocument!.querySelectorAll<HTMLElement>('[aria-label="删除图片"]')[at].click()
  remove(0)
  await app.choose('上传图片', '1.png', '2.png')
  await app.see('goods/2.png、a.png、b.png')
  remove(1)
  await app.see('goods/2.png、b.png')
})

test('a refused picture ends its choice and keeps what came before', async () => {
  const app = await openApp('pages/subPages2/merchantca/merchantca?id=1', (city) => {
    let uploads = 0
    city.replies.set('&do=uploadFiles', () =>
      Response.json(++uploads === 2 ? { errno: 1, message: '图片太大' } : { errno: 0, data: { img: '/1.png' } }),
    )
  })
  await app.choose('上传图片', '1.png', '2.png', '3.png')
  await app.see('图片太大')
  expect(app.sent('&do=uploadFiles')).toHaveLength(2)
  expect(app.frame.contentDocument!.querySelectorAll('[aria-label="删除图片"]')).toHaveLength(1)
})

test('a video comes back at the address that the server wrote in Base64', async () => {
  const app = await openApp(sample)
  await app.choose('上传视频', '湖滨.mp4')
  await app.see('服务器保存：/pictures/uploads/')
  expect(app.sent('&do=uploadFiles')[0]).toEqual({ upload_type: '1', is_base: '1', file: expect.anything() })
  await app.tap('删除视频')
  await app.see('上传视频')
})
