/*
 * Tests how goods look in lists and what taps on them do. `openCards` builds sections from one
 * base record to check card texts and the purchase notice, while the reminder tests use the demo
 * city's own goods and clock.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'
import type { GoodsItem } from './cardStyles'

const url = 'pages/subPages/goods/index?goods_id=201'
const goods: GoodsItem = {
  id: 7,
  url,
  logo: '/pictures/logos/books.png',
  goods_name: '东西',
  storename: '店',
  distance: '1km',
  price: '9.90',
  oldprice: '20',
  buy_num: '3',
  buy_percentage: 150,
  stk: 5,
  status: '2',
  is_follow: 1,
  is_show: 1,
  is_charge: '1',
  discount_price: '0',
  vipstatus: '0',
  pv: '8',
  peoplenum: 2,
}

/** Opens a page with one card for each row. `id` names the section, `special` overrides fields of the goods. */
function openCards(rows: [id: string, special: Partial<GoodsItem>, params?: object][]) {
  // Each row becomes a section with a single card. `data` is an object with the key C1 and not an
  // array, so the page must cope with keyed lists.
  const item = rows.map(([id, special, params = {}]) => ({
    id,
    params,
    style: [],
    data: { C1: { ...goods, ...special } },
  }))
  return openApp('pages/mainPages/index/diypage', (city) => {
    city.replies.set('&do=HomePage', () => Response.json({ errno: 0, data: { adv: [], page: [], item } }))
  })
}

test('each style of goods card shows its own price, sales and button texts', async () => {
  const marked = { marker_set: '1' }
  // Flags come as text and as numbers and must give the same result: `is_charge` 0 and '0' both
  // read 免费. `lines` is the card's whole text, so a label left over for an empty `oldprice` would
  // fail the test.
  const cards: [id: string, special: Partial<GoodsItem>, params: object, lines: string][] = [
    ['rush_goods', {}, marked, '东西 店 1km ¥9.90 ¥20 已抢3份 马上抢'],
    ['rush_goods', { stk: '0' }, {}, '东西 店 1km ¥9.90 ¥20 已抢3份 已售罄'],
    ['rush_goods', { status: '1' }, {}, '东西 店 1km ¥9.90 ¥20 已抢3份 已关注'],
    ['rush_goods', { status: '1', is_follow: 0 }, {}, '东西 店 1km ¥9.90 ¥20 已抢3份 提醒我'],
    ['rush_goods', { status: 3, storename: '', distance: '' }, {}, '东西 ¥9.90 ¥20 已抢3份 已结束'],
    ['rush_goods2', { discount_price: '2' }, {}, '东西 9.90元 会员优惠2元 ¥20 8人喜欢'],
    [
      'groupon_goods2',
      { plugin: 'coupon', is_charge: 0, discount_price: 2, oldprice: '' },
      {},
      '东西 免费 会员优惠2元 8人喜欢',
    ],
    ['groupon_goods', { discount_price: 2 }, {}, '东西 店 1km ¥9.90 会员优惠2元 市场价：¥20 去购买'],
    ['bargain_goods', {}, marked, '砍价 东西 3人砍价成功 可砍至¥9.90 市场价：¥20 去砍价'],
    ['bargain_goods2', {}, {}, '东西 3人砍价成功 可砍至¥9.90 ¥20'],
    ['fightgroup_goods', { stk: 0 }, marked, '拼团 东西 1km 已团3件 2人团 ¥9.90 市场价：¥20 已售罄'],
    ['fightgroup_goods2', {}, {}, '东西 已拼3件 2人团 ¥9.90 单购价¥20'],
    [
      'coupon_goods',
      { vipstatus: '1', discount_price: 1 },
      {},
      '会员特价 东西 店 1km ¥9.90 会员优惠1元 已抢3份 去购买',
    ],
    [
      'coupon_goods',
      { is_charge: '0', vipstatus: 2, discount_price: 2 },
      {},
      '会员专享 东西 店 1km 免费 已抢3份 去领取',
    ],
    ['coupon_goods2', {}, {}, '东西 9.90元 无限制 已售3'],
    ['coupon_goods3', { is_charge: 0, vipstatus: '1' }, {}, '店 1km 优惠券 东西 免费 领取 会员减免 已售3'],
    ['coupon_goods4', { vipstatus: 2 }, {}, '东西 ¥9.90 会员特供'],
    ['rush_goods3', {}, { sort_icon: '1', goodsLabel: '甄选' }, 'TOP 1 店 1km 甄选东西 9.90元 购买 市场价20 8人喜欢'],
    ['bargain_goods3', { stk: 0, pv: '' }, {}, '店 1km 东西 9.90元 已售罄 市场价20'],
  ]
  const app = await openCards(cards.map(([id, special, params]) => [id, special, params]))
  // This text is in one card near the end of the list. Waiting for it keeps the test from reading
  // the page before the cards are there.
  await app.see('会员特供')
  const shown = [...app.window.document.querySelectorAll('article')].map((card) =>
    card.innerText.split(/\s+/).join(' '),
  )
  expect(shown).toEqual(cards.map(([, , , lines]) => lines))
})

test.each([
  ['', 0],
  [", even if the server's clock is a little behind", 500],
])('a reminder button opens the goods once their sale has started%s', async (_, behind) => {
  const app = await openApp('pages/subPages/special/rushspeci/rushspeci', (city) => {
    // Rounded up to a whole second, the start lies 60 to 61 seconds ahead: at 1,000,400 ms on the
    // clock, it is 1,061,000 ms.
    city.goods(104).starts = Math.ceil(city.now() / 1000 + 60) * 1000
  })
  await app.see('提醒我')
  const { now, goods } = app.city
  await app.pass(goods(104).starts - now())
  // `now` still names the original clock, so this doesn't call itself. With `behind` 500, the city
  // puts the tap half a second before the start, and the second that passes next takes it beyond.
  app.city.now = () => now() - behind
  await app.tap('提醒我', '海盐可颂四只装')
  await app.pass(1000)
  await expect.poll(app.address).toContain('goods_id=104')
  expect(app.sent('&p=rush&do=follow')).toEqual([])
})

test("a tap in an older list doesn't cancel a reminder that was set on the goods page", async () => {
  const app = await openApp('pages/subPages/special/rushspeci/rushspeci')
  for (const name of ['海盐可颂四只装', '提醒我']) await app.tap(name)
  await app.goBack()
  await app.tap('提醒我', '海盐可颂四只装')
  await app.see('已关注')
  // The one request comes from the goods page. The list was loaded earlier and still offers 提醒我,
  // but a second request from there would undo the reminder.
  expect(app.sent('&p=rush&do=follow')).toHaveLength(1)
})

test('goods with a notice open only after the user accepts the notice', async () => {
  // The first card gets another name so that a tap on 东西 can mean just the card with the notice.
  const app = await openCards([
    ['groupon_goods', { goods_name: '别的' }],
    ['groupon_goods', { exdetail: '<p>周末不可用</p>' }],
  ])
  const address = await app.address()
  await app.tap('东西')
  await app.see('周末不可用')
  await app.tap('取消')
  expect(await app.address()).toBe(address)
  await app.tap('东西')
  await app.tap('确定')
  expect(await app.address()).toBe(url)
})
