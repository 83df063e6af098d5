/*
 * Sends files through the upload rows of the sample form and of two real edit pages, with the
 * server's replies set for each case. A picture has two addresses, one to show and one to store,
 * and the tests follow the stored one through removal, failure and repeated saving. Failures are
 * checked by the message, by the pictures that remain and by the number of requests.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../demo/city/city.ts'
import { rooms } from '../../../demo/hotel/rooms.ts'
import { getListing } from '../../../demo/houses/data.ts'
import { openApp } from '../../../test/app'

const sample = 'parts?name=Forms'

test('uploaded pictures keep their stored paths when another picture is removed', async () => {
  const app = await openApp(sample)
  await app.choose('上传图片')
  // Choosing without any file must not start a request.
  expect(app.sent('&do=uploadFiles')).toEqual([])
  await app.choose('上传图片', 'new.png')
  await app.see('服务器保存：goods/1.png、goods/2.png、/pictures/uploads/')
  const remove = app.frame.contentDocument!.querySelectorAll<HTMLElement>('[aria-label="删除图片"]')
  remove[1].click()
  await app.see('服务器保存：goods/1.png、/pictures/uploads/')
})

test('if two pictures look the same, only the tapped picture is removed', async () => {
  const app = await openApp(sample, (city) => {
    // Each upload takes the next stored path, while the address to show stays the same. Only the
    // path can tell the two pictures apart.
    const stored = ['a.png', 'b.png']
    city.replies.set('&do=uploadFiles', () =>
      Response.json({ errno: 0, data: { img: '/pictures/scenes/lake.png', image: stored.shift() } }),
    )
  })
  const remove = (at: number) =>
    app.frame.contentDocument!.querySelectorAll<HTMLElement>('[aria-label="删除图片"]')[at].click()
  // This removes goods/1.png. The row then holds goods/2.png, a.png and b.png, so position 1 below
  // is a.png.
  remove(0)
  await app.choose('上传图片', '1.png', '2.png')
  await app.see('goods/2.png、a.png、b.png')
  remove(1)
  await app.see('goods/2.png、b.png')
})

test('a failed upload does not affect the other files, and the message shows the reason', async () => {
  const app = await openApp(sample, (city) => {
    // The replies are used up in this order, one a request. The first three go to the first batch,
    // where 2 of 3 files fail and the first reason is shown. The fourth goes to a single file,
    // whose message has no count. The last has errno as a string, which still counts as success.
    const answers = [
      () => Response.json({ errno: 1, message: '图片太大' }),
      () => Response.json({ errno: 0, data: { img: '/1.png' } }),
      () => new Response('oops', { status: 502 }),
      () => Promise.reject(new TypeError('Failed to fetch')),
      () => Response.json({ errno: '0', data: { img: '/2.png' } }),
    ]
    city.replies.set('&do=uploadFiles', () => answers.shift()!())
  })
  const row: [string, string] = ['上传图片', '张数不限，一次最多九张']
  const pictures = () => app.frame.contentDocument!.querySelectorAll('img[src="/1.png"], img[src="/2.png"]').length
  for (const [names, text, shown] of [
    [['1', '2', '3'], '3张图片中有2张没有上传：图片太大', 1],
    [['4'], '网络请求出错，请重试', 1],
    [['5', new File([], '6.png'), new File(['hello'], '7.png')], '3张图片中有2张没有上传：这张图片打不开', 2],
  ] as const) {
    await app.choose(row, ...names)
    await app.see(text)
    expect(pictures()).toBe(shown)
    await app.tap('确定')
  }
  // Seven files were chosen but only five were sent: the empty file and the one that holds plain
  // text are turned down before any request.
  expect(app.sent('&do=uploadFiles')).toHaveLength(5)
})

test('a pending upload can be cancelled, and the form keeps its text', async () => {
  const app = await openApp('parts', (city) => {
    // This promise never settles, so an upload ends only by cancelling or by running out of time.
    city.replies.set('&do=uploadFiles', () => new Promise(() => {}))
  })
  // The form is opened from another page, so going back has somewhere to go. The field below would
  // be gone if that step left the form instead of closing the cover.
  await app.visit(sample)
  const row: [string, string] = ['上传图片', '张数不限，一次最多九张']
  await app.type('店铺名称', '湖滨的春天')
  for (const leave of [() => app.tap('取消'), app.goBack]) {
    await app.choose(row, '1.png', '2.png')
    await app.see('上传中...')
    await leave()
    expect(app.text()).not.toContain('上传中...')
    expect(app.getFieldValue('店铺名称')).toBe('湖滨的春天')
  }
  await app.choose(row, '1.png', '2.png', '3.png')
  // The clock moves on by more than a minute for each of the three files, and each then counts as
  // a network error.
  for (let file = 0; file < 3; file++) await app.pass(61_000)
  await app.see('3张图片中有3张没有上传：网络请求出错，请重试')
  await app.tap('确定')

  // Without the reply set above, the demo server answers again, and the row must accept a new
  // upload after all the failures.
  app.city.replies.delete('&do=uploadFiles')
  await app.choose(row, '1.png')
  const sent = () => app.frame.contentDocument!.querySelector('img[src^="/pictures/uploads/"]')
  await expect.poll(sent).not.toBeNull()
})

test('an uploaded video uses the address that the server returns in Base64', async () => {
  const app = await openApp(sample)
  await app.choose('上传视频', '湖滨.mp4')
  await app.see('服务器保存：/pictures/uploads/')
  expect(app.sent('&do=uploadFiles')).toMatchObject([{ upload_type: '1', is_base: '1' }])
  await app.tap('删除视频')
  await app.see('上传视频')
})

test('an upload without a usable address in the response shows a message', async () => {
  const app = await openApp(sample)
  // Each reply reports success but has no address to use: no fields at all, plain text where a
  // video needs Base64, or no data. The server's own 上传成功 must not be what the user sees.
  for (const [name, data] of [
    ['上传视频', {}],
    ['上传视频', { img: 'https://plain', image: 'plain' }],
    ['上传图片', null],
  ] as const) {
    app.city.replies.set('&do=uploadFiles', () => Response.json({ errno: 0, message: '上传成功', data }))
    await app.choose(name, '湖滨.mp4')
    await app.see('网络请求出错')
    await app.tap('确定')
  }
})

test.each<[string, string, (city: City) => object, string]>([
  [
    'pages/subPages2/houseproperty/secondaryrelease/secondaryrelease?id=20201&type=2',
    '房源图片(最多上传6张)',
    (city) => getListing(city, 20201).form,
    'images',
  ],
  [
    'pagesA/hotelhomepage/hoteledit/hoteledit?sid=19003&id=19112',
    '房间图集',
    (city) => rooms(city).find(({ id }) => id === 19112)!,
    'pictures',
  ],
])('saving again after a lost response does not duplicate the uploaded picture: %s', async (url, row, find, field) => {
  const app = await openApp(url)
  // The server stores the path (`image`), but returns the URL (`img`) when the record is loaded.
  const data = { img: '/pictures/scenes/lake.png', image: 'stored/lake.png' }
  app.city.replies.set('&do=uploadFiles', () => Response.json({ errno: 0, data }))
  const record = find(app.city) as Record<string, unknown>
  let stored = record[field]
  // Splitting at the path gives one piece more than there are occurrences, so a picture that was
  // saved twice would count as 2.
  const count = () => JSON.stringify(stored).split(data.image).length - 1
  // Reading the record goes through the getter, which swaps the path for the URL. The variable
  // keeps exactly what was saved, and count() looks there.
  Object.defineProperty(record, field, {
    get: () => JSON.parse(JSON.stringify(stored).replaceAll(data.image, data.img)),
    set: (value) => (stored = value),
  })
  await app.choose(['上传图片', row], 'mine.png')
  // Each of the two pages saves through one of these actions, so both are set for the shared test
  // body.
  app.loseResponse('do=releaseOldHouse')
  app.loseResponse('do=editRoomApi')
  await app.tap('确认修改')
  await app.tap('确定')
  // The save has reached the record although its response was lost, so the second save starts with
  // the picture already stored.
  expect(count()).toBe(1)
  await app.tap('确认修改')
  await app.see('成功')
  expect(count()).toBe(1)
})
