/*
 * Tests the life of an order from its price through placing, payment, cancelling and refund, and
 * what each step does to money, points, stock and membership cards. Placing an order reserves the
 * stock, paying moves the money and counts the sale, and cancelling or refunding reverses this.
 * Most tests note the values before a step and compare them afterwards. Each test has its own
 * city, but `onOrderPaid` and `onOrderReversed` register callbacks for a kind of goods without
 * naming a city.
 */
import { expect, test } from 'vitest'
import { createCity } from '../areas.ts'
import { Refusal } from './actions.ts'
import type { City } from './city.ts'
import { priceFor } from './goods.ts'
import { roundToCents } from './money.ts'
import {
  cancel,
  getCombinedOrder,
  getNetRevenue,
  onOrderPaid,
  onOrderReversed,
  pay,
  placeOrder,
  refund,
} from './orders.ts'

/**
 * Members and stores both have a balance and records, so the same checks work for both. Stores may
 * lack points, which then count as 0.
 */
const accounts = (city: City) => [...city.members, ...city.stores]

test('each balance equals the sum of its records in a new stand-in city', () => {
  const city = createCity()
  for (const { balance, points = 0, records } of accounts(city)) {
    const sum = (kind: string) => records.reduce((all, one) => all + (one.kind === kind ? one.amount : 0), 0)
    // Only the balance needs rounding: sums of amounts such as 16.8 pick up binary fractions.
    expect([roundToCents(sum('balance')), sum('points')]).toEqual([balance, points])
    expect(Math.min(balance, points)).toBeGreaterThanOrEqual(0)
  }
})

test('the unit price depends on the options, the membership card and the group purchase', () => {
  const city = createCity()
  const [holder, guest] = city.members
  // The last two numbers are the prices for a card holder and for a member without a card. Goods
  // 302 cost 59 in a group and 78 alone, and the card takes 4 off either price: 55 and 74. Goods
  // 108 have no card discount, so both pay 148.
  const cases: [goods: number, choice: Parameters<typeof priceFor>[3], holder: number, guest: number][] = [
    [101, {}, 14.8, 16.8],
    [108, { options: [3] }, 148, 148],
    [302, {}, 55, 59],
    [302, { alone: true }, 74, 78],
    [107, { alone: true }, 358, 398],
    [701, {}, 128, 128],
    [501, {}, 0, 0],
  ]
  for (const [id, choice, ...prices] of cases) {
    expect([holder, guest].map((one) => priceFor(city.goods(id), one, city.now(), choice))).toEqual(prices)
  }
})

test('an order charges the buyer and credits the store only once', () => {
  const city = createCity()
  const [buyer, goods, store] = [city.members[0], city.goods(108), city.store(16)]
  const before = { balance: buyer.balance, stock: goods.stock, sold: goods.sold, income: store.balance }
  let effects = 0
  onOrderPaid('rush', () => {
    effects++
  })

  const middle = goods.specs[0].options[1].id
  const order = placeOrder(city, buyer, { items: [{ goods, num: 2, options: [middle] }] })
  // The middle option costs 118, so two pieces cost 236. The stock falls when the order is placed,
  // before any payment.
  expect([order.price, order.state, goods.stock]).toEqual([236, 'unpaid', before.stock - 2])
  pay(city, order, buyer, 'balance')
  // The way of the second payment makes no difference. The next check shows that the first way is
  // kept and the callback ran once.
  for (const way of ['balance', 'wechat'] as const) {
    expect(() => pay(city, order, buyer, way)).toThrow('已经支付过了')
  }
  expect([effects, order.state, order.paid?.way]).toEqual([1, 'toUse', 'balance'])
  expect(buyer.balance).toBe(roundToCents(before.balance - 236))
  expect(store.balance).toBe(before.income + 236)
  expect(goods.sold).toBe(before.sold + 2)
  expect(() => cancel(city, order, buyer)).toThrow('不能取消')
})

test('invalid orders and payments are refused and change nothing', () => {
  const city = createCity()
  const [linxia, zhou] = city.members
  const item = (id: number, num = 1) => ({ goods: city.goods(id), num, options: [] })
  const open = placeOrder(city, linxia, { items: [item(107)] })
  const given = placeOrder(city, linxia, { items: [item(106)] })
  cancel(city, given, linxia)
  const topUp = placeOrder(city, linxia, { plugin: 'member', subject: '余额充值', price: 100, outside: true })
  const points = placeOrder(city, zhou, { items: [item(803)] })
  // The callback allows the order while it is placed. `places` is set to 0 afterwards, so the
  // refusal must come from `pay`, which has to run the callback too.
  let places = 1
  const available = () => {
    if (!places) throw new Refusal('没有名额了')
  }
  const full = placeOrder(city, linxia, { plugin: 'full', subject: '报名', price: 1, available })
  places = 0

  // A snapshot of all accounts, goods and orders as text. A refused attempt that had already taken
  // stock or added an order would change it.
  const state = () => JSON.stringify([accounts(city), city.goodsOnSale, city.orders])
  const before = state()
  // Each text is a part of the expected message. Items that appear twice check that quantities are
  // added up per order: 2 + 2 pieces exceed a limit that 2 alone don't. `Number('x')` is NaN,
  // which must not pass as a price.
  const cases: [string, () => unknown][] = [
    ['余额不足', () => pay(city, open, linxia, 'balance')],
    ['不是您的订单', () => pay(city, open, zhou, 'wechat')],
    ['不是您的订单', () => cancel(city, open, zhou)],
    ['订单已关闭', () => pay(city, given, linxia, 'wechat')],
    ['其他支付方式', () => pay(city, topUp, linxia, 'balance')],
    ['积分不足', () => pay(city, points, zhou, 'wechat')],
    ['没有名额了', () => pay(city, full, linxia, 'balance')],
    ['已售罄', () => placeOrder(city, linxia, { items: [item(103)] })],
    ['只剩', () => placeOrder(city, linxia, { items: [item(1206, 5), item(1206, 5)] })],
    ['还没有开始', () => placeOrder(city, linxia, { items: [item(104)] })],
    ['已经结束', () => placeOrder(city, linxia, { items: [item(109)] })],
    ['会员特供', () => placeOrder(city, zhou, { items: [item(506)] })],
    ['每人限购', () => placeOrder(city, linxia, { items: [item(503, 2), item(503, 2)] })],
    ['请选择规格', () => placeOrder(city, linxia, { items: [item(108)] })],
    ['购买数量', () => placeOrder(city, linxia, { items: [item(102, -3)] })],
    ['分开下单', () => placeOrder(city, linxia, { items: [item(102), item(105)] })],
    ['金额有误', () => placeOrder(city, linxia, { plugin: 'halfcard', price: Number('x') })],
  ]
  // The second argument of `expect` names the failing case in the test report.
  for (const [message, attempt] of cases) expect(attempt, message).toThrow(message)
  expect(state()).toBe(before)

  // A mixed payment uses up the balance first, here 302.4 yuan, and WeChat pays the rest. The
  // balance alone was refused above as too low.
  pay(city, open, linxia, 'blend')
  expect([linxia.balance, open.paid?.fromBalance]).toEqual([0, 302.4])
})

test('a member can still pay after a refund has taken back points that were already spent', () => {
  const city = createCity()
  const [buyer] = city.members
  const buy = () => pay(city, placeOrder(city, buyer, { items: [{ goods: city.goods(102) }] }), buyer, 'wechat')
  const order = buy()
  // Simulates that the points earned with the order are spent. The refund still takes them back,
  // so the points fall below 0, which must not block a purchase paid with money.
  buyer.points = 0
  refund(city, order)
  expect(buyer.points).toBeLessThan(0)
  expect(buy().state).toBe('toUse')
})

test('a cancelled order restores the stock and calls the reversal callback', () => {
  const city = createCity()
  const [buyer, goods] = [city.members[0], city.goods(102)]
  const { stock } = goods
  const undone: number[] = []
  onOrderReversed('rush', ({ id }) => void undone.push(id))
  const order = placeOrder(city, buyer, { items: [{ goods }] })
  cancel(city, order, buyer)
  expect([undone, goods.stock]).toEqual([[order.id], stock])
})

test('a refund of a mixed payment returns the WeChat part before the balance part', () => {
  const city = createCity()
  const [buyer, goods] = [city.members[0], city.goods(208)]
  const store = city.store(goods.store)
  // Less than the price, so the payment is split. It is set without `credit`, which is fine here
  // because this test doesn't compare records.
  buyer.balance = 20
  const now = () => [buyer.balance, buyer.points, store.balance, goods.stock, goods.sold]
  const before = now()
  const order = pay(city, placeOrder(city, buyer, { items: [{ goods, num: 3 }] }), buyer, 'blend')
  refund(city, order, 1)
  // One of three pieces is refunded. The balance stays 0 because the money goes back to WeChat
  // first, and two pieces remain taken from the stock.
  expect([order.state, buyer.balance, goods.stock]).toEqual(['toUse', 0, before[3] - 2])
  // Without a number, all remaining pieces are refunded, and every value returns to its start.
  refund(city, order)
  expect([order.state, ...now()]).toEqual(['refunded', ...before])
  expect(() => refund(city, order)).toThrow('不能退款')
})

test('orders of two stores in one checkout are paid or cancelled together', () => {
  const city = createCity()
  const [buyer] = city.members
  const both = () => {
    const covers = [1203, 1205].map((id) => placeOrder(city, buyer, { items: [{ goods: city.goods(id) }] }))
    const price = roundToCents(covers[0].price + covers[1].price)
    // The combined order carries the sum of both prices. Paying it charges the buyer once, and its
    // suborders change state with it.
    return { covers, whole: placeOrder(city, buyer, { plugin: 'citydelivery', price, suborders: covers }) }
  }
  const paid = both()
  const { balance } = buyer
  pay(city, getCombinedOrder(city, paid.covers[1]), buyer, 'balance')
  expect(paid.covers.map(({ state }) => state)).toEqual(['toUse', 'toUse'])
  expect(buyer.balance).toBe(roundToCents(balance - paid.whole.price))
  const givenUp = both()
  // Cancelling one suborder also cancels the other one and the combined order.
  cancel(city, givenUp.covers[1], buyer)
  expect([givenUp.whole, ...givenUp.covers].map(({ state }) => state)).toEqual(['cancelled', 'cancelled', 'cancelled'])
})

test('a refund takes back the membership card that was bought with the goods', () => {
  const city = createCity()
  const [holder, guest] = [city.member(1001), city.member(1003)]
  guest.card = undefined
  for (const buyer of [holder, guest]) {
    // A copy, so that a change to the card object itself can't alter the expected value. It stays
    // undefined for the guest.
    const before = buyer.card && { ...buyer.card }
    const order = placeOrder(city, buyer, { items: [{ goods: city.goods(208) }], card: 30102 })
    cancel(city, order, buyer)
    expect(buyer.card).toEqual(before)
    const again = pay(
      city,
      placeOrder(city, buyer, { items: [{ goods: city.goods(208) }], card: 30102 }),
      buyer,
      'wechat',
    )
    // The holder's card must end later than before, and the guest's new card later than now.
    expect(buyer.card?.ends).toBeGreaterThan(before?.ends ?? city.now())
    refund(city, again)
    expect(buyer.card).toEqual(before)
  }
})

test('the customer gets the hotel deposit back when the stay ends', () => {
  const city = createCity()
  const order = city.order(19404)
  const { stay, price, paid } = order
  expect(getNetRevenue(order)).toBe(price)
  paid!.own = price
  // The stay's end itself already counts as due. Until then the deposit is part of the store's net
  // revenue.
  city.now = () => stay!.end
  city.runDueEvents()
  expect(getNetRevenue(order)).toBe(price - stay!.deposit)
  const back = [city.member(order.buyer), city.store(order.store)].map(
    ({ records }) => records.find(({ text }) => text === '押金退回：阁楼')?.amount,
  )
  // The deposit appears in both accounts with opposite signs, so it moves from the store to the
  // customer.
  expect(back).toEqual([stay!.deposit, -stay!.deposit])
})
