/*
 * Runs the takeout actions from the cart to the paid order, with a fresh city for each test.
 * `withCart` stops the clock at noon and fills the cart through the real action, and `preview` and
 * `order` send the requests for store 1. Time doesn't pass by itself, so tests that wait for
 * something replace `city.now` with a later time and then call `runDueEvents`.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import type { City } from '../city/city.ts'
import { setSpecs } from '../city/goods.ts'
import { pay, placeOrder } from '../city/orders.ts'
import { getStoreProfile } from '../stores/profiles.ts'
import { getCartLines } from './cart.ts'
import { getOrCreateTakeoutOrder } from './order.ts'

/** Creates the city at noon, with these dishes in the first member's cart. */
async function withCart(...dishes: [goodid: number, specid: number, num: number][]) {
  const city = createCity()
  // Rounds the founding time up to midnight in UTC and adds four hours, which is noon at UTC+8.
  // The tests then don't depend on the hour at which they run, although stores have opening hours.
  const noon = Math.ceil(city.founded / 86_400_000) * 86_400_000 + 4 * 3_600_000
  city.now = () => noon
  for (const [goodid, specid, num] of dishes) {
    // A dish that can't be added fails here, and not later as a puzzling total.
    expect(await callAction(city, '&p=citydelivery&do=changeShopCart', { goodid, specid, num })).toMatchObject({
      errno: 0,
    })
  }
  return city
}
/**
 * Type 0 is collection, as in `order` below, so the two requests produce the same quote key.
 */
const preview = (city: City) => callAction(city, '&p=citydelivery&do=deliveryOrderSubmit', { sid: 1, type: 0 })
const order = (city: City) =>
  callAction(city, '&p=citydelivery&do=createDeliveryOrder', {
    sid: 1,
    buytype: 0,
    thname: '林夏',
    thmobile: '13800001001',
  })

test('unavailable dishes leave the cart, and the rest can be ordered', async () => {
  const city = await withCart([1203, 0, 1], [1204, 0, 3], [1201, 1, 2])
  // Each dish fails in its own way: 1203 has no stock, 1204 has 2 of the 3 portions in the cart,
  // and 1201 loses the chosen size below.
  city.goods(1203).stock = 0
  city.goods(1204).stock = 2
  // The old options are kept before `setSpecs` replaces them, because the message must name the
  // deleted size.
  const [{ options }] = city.goods(1201).specs
  setSpecs(city.goods(1201), [{ title: '份量', options: [{ id: 7, title: '大份', extra: 2 }] }])
  const { message } = await preview(city)
  for (const told of ['今天卖完了', '只剩 2 份了', `“${options[0].title}”没有了`]) expect(message).toContain(told)
  // Only 1204 remains, cut from 3 portions to 2.
  expect(getCartLines(city, city.members[0]).map(({ goods, num }) => [goods.id, num])).toEqual([[1204, 2]])
  // The same cart passes now, because the refused preview has already corrected it.
  expect(await order(city)).toMatchObject({ errno: 0 })
})

test.each([
  ['automatically', '0', 'toReceive'],
  ['manually', '1', 'toSend'],
])('a store with an active owner accepts takeout orders %s, as its settings say', async (_, acceptstatus, state) => {
  const city = await withCart()
  city.store(1).owner = 1001
  city.member(1001).isAway = false
  getStoreProfile(city, 1).form.acceptstatus = acceptstatus
  // The buyer is a different member from the owner, who was made active above.
  const buyer = city.member(1003)
  const items = [{ goods: city.goods(1204) }]
  const order = placeOrder(city, buyer, { items, address: buyer.addresses[0], handover: 'rider' })
  pay(city, order, buyer, 'wechat')
  // Two minutes later, the order has moved on to `toReceive` with the setting '0', but still waits
  // in `toSend` with '1'.
  const later = city.now() + 120_000
  city.now = () => later
  city.runDueEvents()
  expect(order.state).toBe(state)
})

test("a takeout order is refused if a dish's price has risen since the preview", async () => {
  const city = await withCart([1204, 0, 1])
  await preview(city)
  // The quote was remembered before this, so the new bill is higher than what the buyer saw.
  city.goods(1204).price += 1
  expect((await order(city)).message).toContain('价格有变动')
  // A second preview remembers the new price, so the same order is accepted.
  await preview(city)
  expect(await order(city)).toMatchObject({ errno: 0 })
})

test('a pickup order with several dishes is refunded in full', async () => {
  const city = await withCart([1203, 0, 1], [1204, 0, 2])
  const [buyer] = city.members
  // The number is copied before the payment, to compare with the balance after the refund.
  const { balance } = buyer
  // Preparing the order only gives an `info` text. The second call places the order, and `pay`
  // takes the money.
  const lunch = pay(city, getOrCreateTakeoutOrder(city, buyer, (await order(city)).data.info), buyer, 'balance')
  const offer = (await callAction(city, '&p=pay&do=afterSale', { id: lunch.id })).data
  // One portion of 1203 and two of 1204 make 3 items.
  expect([offer.allprice, offer.num]).toEqual([lunch.price.toFixed(2), 3])
  await callAction(city, '&p=pay&do=afterSaleApply', { id: lunch.id, checkcodes: '', reason: '计划有变' })
  // The refund is complete only after the due events have run, so the clock moves on by 90
  // seconds.
  const later = city.now() + 90_000
  city.now = () => later
  city.runDueEvents()
  expect([lunch.state, buyer.balance]).toEqual(['refunded', balance])
})

test("the amounts on a takeout order's page add up to the paid total", async () => {
  const city = await withCart([1201, 1, 2], [1204, 0, 2])
  const [buyer] = city.members
  await preview(city)
  // Delivery, a red packet and points are combined, so that the freight and both discounts take
  // part in the sum.
  const fields = { sid: 1, buytype: 1, addressid: buyer.addresses[0].id, redpackid: 24101, creditstatus: 1 }
  const { data } = await callAction(city, '&p=citydelivery&do=createDeliveryOrder', fields)
  const { id, bill } = pay(city, getOrCreateTakeoutOrder(city, buyer, data.info), buyer, 'wechat')
  // Points take off 3 yuan, the most that `mostPointsOff` allows.
  expect(bill).toMatchObject({ packetOff: 5, pointsOff: 3 })
  const [shown] = (await callAction(city, '&p=citydelivery&do=orderDetail', { id })).data.storelist
  // The page gives its amounts as text, so they are converted before adding.
  const sum = (...names: string[]) => names.reduce((all, name) => all + Number(shown[name]), 0)
  const off = sum('allvipdiscount', 'allfulldiscount', 'redpackcount', 'creditmoney')
  // Dishes, packing and freight minus the four discounts must give the total. `toFixed` removes
  // the rounding noise of the additions.
  expect((sum('allgoodsmoney', 'packingmoney', 'allexpressprcie') - off).toFixed(2)).toBe(shown.allmoney)
})

test('takeout from two stores is listed as one order until it is paid', async () => {
  const city = await withCart([1203, 0, 1], [1205, 0, 1])
  const [buyer] = city.members
  // Each cart line becomes an entry with its own store, which makes this a selection across two
  // stores.
  const ids = getCartLines(city, buyer).map(({ id, goods }) => ({ sid: goods.store, cartid: [id] }))
  const fields = { goodsinfo: btoa(JSON.stringify(ids)), buytype: 0, thname: '林夏', thmobile: '13800001001' }
  const { info } = (await callAction(city, '&p=citydelivery&do=createDeliveryOrder', fields)).data
  const whole = getOrCreateTakeoutOrder(city, buyer, info)
  // Rows below the first suborder's id are older orders of the member and are left out.
  const rows = async (status: number) =>
    (await callAction(city, '&p=member&do=orderList', { status, page: 1 })).data.myorder.filter(
      (row: { id: number }) => row.id >= whole.suborders![0].id,
    )
  // Before the payment, only the combined order is listed, with the price of both stores.
  expect(await rows(0)).toMatchObject([{ id: whole.id, price: whole.price.toFixed(2) }])
  const { storelist } = (await callAction(city, `&p=citydelivery&do=orderDetail&id=${whole.id}`)).data
  expect(storelist).toHaveLength(2)
  pay(city, whole, buyer, 'balance')
  // After the payment, each store's order has its own row.
  expect(await rows(10)).toHaveLength(2)
})

test('takeout delivery to another city is refused', async () => {
  const city = await withCart([1204, 0, 6])
  const [buyer] = city.members
  // Without coordinates, `getDeliveryPlace` uses the centre of the address's region, or 0, 0 if no
  // agent covers it. The refusal shows that this is further away than the 8 km that store 1
  // delivers.
  buyer.addresses = [{ ...buyer.addresses[0], areaid: 331402, lat: undefined, lng: undefined }]
  const fields = { sid: 1, buytype: 1, addressid: buyer.addresses[0].id }
  expect((await callAction(city, '&p=citydelivery&do=createDeliveryOrder', fields)).message).toContain('配送范围')
})
