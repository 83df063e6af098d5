/*
 * Tests the share sheet: which options each kind of content offers, what the poster request
 * contains, and how the sheet waits for a published article. That wait starts with a draft request
 * and then repeats the poll request, so the tests move the clock and count the requests.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const sheet = 'parts?name=ShareSheet'
const draft = '&p=wxchannels&do=addDraft'
const poll = '&p=wxchannels&do=getfreepublishRes'

test.each([
  ['抢购商品', '微信好友 生成海报 推广素材 视频号图文', { id: '12', type: '3', bg_img: '' }],
  ['店铺', '微信好友 生成海报 视频号图文', { id: '12', type: '8', bg_img: '' }],
  ['商户', '微信好友 生成海报', { id: '12', type: '12', bg_img: '' }],
  ['名片', '微信好友 生成海报', { id: '3', type: '11' }],
  ['抽奖积分', '微信好友 生成海报', { id: '12', type: '13' }],
])('for %s, the share sheet shows the expected options and requests the correct poster', async (name, ways, asked) => {
  const app = await openApp(sheet)
  await app.tap(`分享${name}`)
  // Takes the words just before the last one on the page, as many as there are expected options:
  // for four options, the slice from -5 to -1.
  expect(
    app
      .text()
      .split(/\s+/)
      .slice(-ways.split(' ').length - 1, -1)
      .join(' '),
  ).toBe(ways)
  await app.tap('生成海报')
  await expect.poll(() => app.sent('&do=Poster')).toHaveLength(1)
  const { id, type, bg_img } = app.sent('&do=Poster')[0]
  // Rows without `bg_img` expect the field to be absent; an empty text would fail.
  expect({ id, type, bg_img }).toEqual({ bg_img: undefined, ...asked })
})

test('the share sheet checks once per second whether the article is published', async () => {
  const app = await openApp(sheet)
  await app.tap('分享店铺')
  await app.tap('视频号图文')
  expect(app.text()).toContain('加载中....')
  expect(app.sent(poll)).toHaveLength(1)
  // Closing the sheet doesn't end the wait: the next check still runs and the link appears.
  await app.tap('关闭')
  expect(app.text()).not.toContain('生成海报')
  await app.pass(1000)
  expect(app.sent(draft)).toMatchObject([{ id: '12', type: '6' }])
  expect(app.sent(poll).map((one) => one.publish_id)).toEqual(['6-12', '6-12'])
  expect(app.text()).toContain('https://channels.example/article/6-12')
  expect(app.text()).not.toContain('加载中....')
})

test('the check for the published article stops when the page closes or the server refuses', async () => {
  const app = await openApp(sheet, (city) => {
    // With status 1 the article isn't ready, so the checks go on.
    city.replies.set(poll, () => Response.json({ errno: 0, data: { status: '1' } }))
  })
  await app.tap('分享店铺')
  await app.tap('视频号图文')
  for (let second = 0; second < 3; second++) await app.pass(1000)
  // One check at once and one after each of the three seconds.
  expect(app.sent(poll)).toHaveLength(4)
  await app.visit('pages/subPages/customer/customer')
  await app.see('在线咨询')
  await app.pass(3000)
  expect(app.sent(poll)).toHaveLength(4)
  expect(app.text()).not.toContain('加载中....')

  // Here the draft itself is refused, so the wait ends with an error text instead of a link.
  app.city.replies.set(draft, () => Response.json({ errno: 1, message: '公众号未授权' }))
  await app.visit(sheet)
  await app.tap('分享店铺')
  await app.tap('视频号图文')
  await app.see('公众号未授权')
  await app.tap('确定')
  await app.see('加载失败，请稍后重试')
  expect(app.text()).not.toContain('加载中....')
})
