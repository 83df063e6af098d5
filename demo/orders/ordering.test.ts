/*
 * Checks ordering, pricing and refunds, partly through the app's requests (`callAction`) and
 * partly by calling the order functions directly. Each test creates its own city, so the limits,
 * prices and balances that it changes don't reach the other tests.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import { roundToCents } from '../city/money.ts'
import { cancel, getNetRevenue, pay, placeOrder, refund } from '../city/orders.ts'
import { bargains } from '../goods/bargains.ts'
import { orderPurchase } from './buy.ts'
import { decideReturn, requestReturn } from './returns.ts'

/**
 * The same fields serve for the preview and for the order, so a test can repeat a request exactly.
 */
const wish = { id: 101, num: 1, plugin: 'rush', thname: '林夏', thmobile: '13800001001' }
const order = '&p=pay&do=createOrder'

test('an order request repeated after a lost response returns the same order', async () => {
  const city = createCity()
  city.goods(101).limit = 0
  const place = async () => city.order((await callAction(city, order, wish)).data.orderid)
  const first = await place()
  expect(await place()).toBe(first)
  // `getOrderInfo` marks the order as seen, which shows that the app got its number. From then on,
  // the same request means another purchase.
  await callAction(city, '&p=pay&do=getOrderInfo', { orderid: first.id })
  const second = await place()
  expect(second).not.toBe(first)
  // The second order was never seen, so only its cancellation can make the next request create a
  // new one.
  cancel(city, second, city.members[0])
  expect(await place()).not.toBe(second)
})

test('an order is refused if the price has changed since the preview', async () => {
  const city = createCity()
  city.goods(101).limit = 0
  await callAction(city, '&p=pay&do=orderSubmit', wish)
  city.goods(101).price += 5
  const refused = await callAction(city, order, wish)
  expect(refused.message).toContain('价格有变动')
  // A new preview shows the raised price, after which the same request is accepted. The bill must
  // match the price shown last.
  const { goodsprice } = (await callAction(city, '&p=pay&do=orderSubmit', wish)).data
  const { orderid } = (await callAction(city, order, wish)).data
  expect(city.order(orderid).bill?.goods).toBe(Number(goodsprice))
})

test('a bargain never sells below the current lowest price', async () => {
  const city = createCity()
  const [bargain] = bargains(city)
  const goods = city.goods(bargain.goods)
  // The bargain was set up before this rise, so both its page and its order have to follow the
  // current price.
  goods.price += 10
  const { price } = (await callAction(city, '&p=bargain&do=detail', { id: bargain.id })).data
  expect(price).toBe(goods.price.toFixed(2))
  // `id` names the goods here, and the bargain's own id travels in `specid`.
  const { orderid } = (await callAction(city, order, { ...wish, id: goods.id, plugin: 'bargain', specid: bargain.id }))
    .data
  expect(city.order(orderid).price).toBe(goods.price)
})

test('a store earns nothing from a membership card that is sold with its goods', () => {
  const city = createCity()
  const [buyer, goods] = [city.member(1003), city.goods(205)]
  const store = city.store(goods.store)
  const before = store.balance
  const order = pay(city, orderPurchase(city, buyer, { goods, num: 2, card: 30101 }, {}), buyer, 'wechat')
  const earned = order.price - order.bill!.card
  // Without this check, the test would also pass for an order that has no card on its bill.
  expect(order.bill!.card).toBeGreaterThan(0)
  expect([store.balance - before, getNetRevenue(order)]).toEqual([earned, earned])
  // Refunds one of the two pieces, so half of the earnings stay. The call without a number refunds
  // the rest.
  refund(city, order, 1)
  expect([store.balance - before, getNetRevenue(order)]).toEqual([earned / 2, earned / 2])
  refund(city, order)
  expect(store.balance).toBe(before)
})

test('the buyer gets back exactly the shown price of each code', async () => {
  const city = createCity()
  const [buyer] = city.members
  const order = placeOrder(city, buyer, { items: [{ goods: city.goods(504), num: 3 }] })
  // 34.6 can't be split into three equal amounts in cents (11.533…), so the shares have to differ,
  // as in 11.53 + 11.53 + 11.54.
  order.price = 34.6
  pay(city, order, buyer, 'balance')
  const { checkcodes } = (await callAction(city, '&p=pay&do=afterSale', { id: order.id })).data
  const prices = checkcodes.map(({ orderprice }: { orderprice: string }) => Number(orderprice))
  expect(roundToCents(prices[0] + prices[1] + prices[2])).toBe(34.6)
  // The codes go back out of order, so each refund must follow its own code and not its turn.
  for (const at of [1, 2, 0]) {
    const before = buyer.balance
    const codes = [checkcodes[at].checkcode]
    decideReturn(city, requestReturn(city, order, { codes, reason: '买多了', detail: '' }), true)
    expect(roundToCents(buyer.balance - before)).toBe(prices[at])
  }
  expect(order.state).toBe('refunded')
})
