/*
 * Plays group purchases and bargains from start to end with several members of one demo city, and
 * checks the page as well as the orders and codes behind it. `begins` creates the paid order 77
 * that starts a group, then the tests join it, let it fill or let it run out of time. Bargains go
 * from the first cut to the order, and a table checks `bargainButtons` directly, without the app.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../demo/city/city.ts'
import { type Order, pay, placeOrder } from '../../../demo/city/orders.ts'
import { getCodes } from '../../../demo/orders/codes.ts'
import { openApp } from '../../../test/app'
import { bargainButtons } from './bargain/bargain'

const groupPage = 'pages/subPages/group/assemble/assemble'
const day = 86_400_000

/**
 * Places and pays order 77 for the first member, with the first option of each specification. The
 * number matters: the tests open the group as `orderid=77` or `group_id=77`.
 */
function begins(city: City, id: number): Order {
  const [buyer, goods] = [city.members[0], city.goods(id)]
  const options = goods.specs.map((spec) => spec.options[0].id)
  // Only goods that are sent need an address.
  const address = goods.sent ? buyer.addresses[0] : undefined
  return pay(city, placeOrder(city, buyer, { id: 77, items: [{ goods, options }], address }), buyer, 'wechat')
}

test('a group purchase is valid for all members when the last friend has joined', async () => {
  const app = await openApp(`${groupPage}?orderid=77&plugin=tvfightgroup&id=303`, (city) => void begins(city, 303))
  await app.see('2人成团，还差1人！')
  await app.see('剩余：')
  // The order is paid, but it must have no codes while a member is missing.
  expect(getCodes(app.city, app.city.order(77))).toEqual([])
  await app.tap('邀请好友拼团')
  await app.see('一起拼：手撕吐司两条')
  await app.tap('取消')

  const friend = app.switchMember(1002)
  await app.visit(`${groupPage}?id=303&group_id=77`)
  await app.tap('我要参团')
  await app.see('请选择商品规格')
  await app.tap('红豆')
  await app.tap('确定')
  const query = Object.fromEntries(new URLSearchParams((await app.address()).split('?')[1]))
  // `plugin` is the kind number 3 here, not the word `tvfightgroup` that opened the group page.
  // `specid` must belong to the option 红豆 that was tapped.
  expect(query).toMatchObject({ goods_id: '303', specid: '2', plugin: '3', buystatus: '1', group_id: '77' })

  await app.tap('提交订单')
  await expect.poll(app.address).toContain('payment')
  pay(app.city, app.city.orders.at(-1)!, friend, 'wechat')
  // The two steps lead from the payment over the order form back to the group.
  for (let steps = 0; steps < 2; steps++) await app.goBack()
  await app.see('拼团成功')
  // The last payment completes the group, so the founder's order and the friend's order get one
  // code each.
  expect(app.city.orders.slice(-2).map((order) => getCodes(app.city, order).length)).toEqual([1, 1])
})

test('a member who joins a group selects a variant only after the goods have loaded', async () => {
  const app = await openApp(`${groupPage}?id=303&group_id=77`, (city) => {
    // With member 1002 as the buyer, the viewer isn't in the group yet and can join it.
    begins(city, 303).buyer = 1002
  })
  const arrive = app.holdResponse('getGoodsDetail')
  await app.tap('我要参团')
  await app.pass(10_000)
  // Even after ten seconds of waiting, no stock may appear, since the goods haven't arrived.
  expect(app.text()).not.toContain('库存')
  arrive()
  await app.see('请选择商品规格')
})

test("a member can't join a group for goods that are no longer sold", async () => {
  const app = await openApp(`${groupPage}?id=303&group_id=77`, (city) => {
    begins(city, 303).buyer = 1002
    // The goods go off the shelf only after the order exists, so the group is there but can't be
    // joined.
    city.goods(303).shelf = 'off'
  })
  await app.tap('我要参团')
  await app.see('商品不存在或已下架')
  expect(app.text()).not.toContain('库存')
})

test('a complete group is confirmed, and an incomplete group is refunded', async () => {
  const full = await openApp(`${groupPage}?orderid=77&id=301`, (city) => void begins(city, 301))
  await full.pass(130_000)
  await full.leaveAndReturn()
  await full.see('拼团成功')
  expect(full.city.order(77).state).toBe('toSend')

  const failed = await openApp(`${groupPage}?orderid=77&id=304`, (city) => {
    const { now } = city
    // The group begins one day less 50 seconds ago. The page therefore shows 0 minutes left, and
    // the 63 seconds that pass below go beyond the end. `now` is read first so that the
    // replacement doesn't call itself.
    city.now = () => now() - day + 50_000
    begins(city, 304)
    city.now = now
  })
  await failed.see('剩余：0 天 0 时 0 分')
  await failed.pass(63_000)
  await failed.see('拼团失败')
  expect(failed.city.order(77).state).toBe('refunded')
})

test('each friend lowers the price of a bargain, and the order uses the current price', async () => {
  const app = await openApp('pages/subPages/goods/index?goods_id=701&goodsType=7')
  for (const name of ['发起砍价', '确定', '砍一刀']) await app.tap(name)
  await app.pass(1500)
  await app.see('您已砍 21.00 元')
  await app.tap('关闭')
  await app.see('现价:107.00元')

  const address = await app.address()
  app.switchMember(1002)
  await app.visit(`${address}&from=card`)
  await app.tap('帮他砍价')
  await app.pass(1500)
  await app.tap('关闭')
  // The friend's cut of 9.10 lowers the price from 107.00 to 97.90, which the list, the bargain
  // and the order must agree on.
  for (const text of ['砍价成功', '我也要玩', '帮忙砍价9.10元']) await app.see(text)
  expect(app.text()).not.toContain('帮他砍价')

  app.switchMember(1001)
  await app.visit('pages/subPages/bargin/barginlist/barginlist')
  await app.tap('继续砍价', '手工青瓷茶杯')
  await app.see('现价:97.90元')
  await app.tap('立即购买')
  await app.tap('提交订单')
  await expect.poll(app.address).toContain('payment')
  expect(app.city.orders.at(-1)).toMatchObject({ price: 97.9, buyer: 1001 })
})

test('the buttons of a bargain depend on the viewer and the state of the bargain', () => {
  const running = { status: '1', orderid: '0', price: '50', goods_price: '20', buytip: 0 }
  const own = { ...running, is_originator: 1, buytip: 1 }
  // Each row holds a bargain, whether the viewer has helped, and the expected buttons in order. In
  // the third row the price "20.00" has reached the lowest price "20", although the texts differ,
  // so no button asks for more help.
  const cases: [bargain: object, helped: boolean, ...buttons: string[]][] = [
    [own, false, '砍一刀', '立即购买'],
    [{ ...own, is_bargain: 1 }, false, '找人帮忙', '立即购买'],
    [{ ...own, is_bargain: 1, price: '20.00' }, false, '立即购买'],
    [{ ...own, is_bargain: 1, status: '2', orderid: '7', buytip: 0 }, false, '查看订单'],
    [{ ...running, is_originator: 0 }, false, '我也要玩', '帮他砍价'],
    [{ ...running, is_originator: 0 }, true, '砍价成功', '我也要玩'],
    [{ ...running, is_bargain: 1, status: '3' }, true, '砍价失败'],
  ]
  const said = cases.map(([bargain, helped]) => bargainButtons(bargain, helped).map(({ text }) => text))
  expect(said).toEqual(cases.map(([, , ...buttons]) => buttons))
})
