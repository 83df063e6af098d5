/*
 * Follows one order through payment, a partial refund and a full refund, and compares the merchant
 * pages after each step. `told` reads the figures through the same actions as the app, and the
 * first reading serves as the base for the later ones.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import { pay, placeOrder, refund } from '../city/orders.ts'

test("refunds reduce the store's sales figures and the customer's total", async () => {
  const city = createCity()
  const buyer = city.member(1012)
  const storeid = 2
  const told = async () => {
    const { todaymoney, todayordernum, chart } = (await callAction(city, '&p=store&do=storeInfo', { storeid })).data
    const { list } = (await callAction(city, '&p=store&do=storeFansList', { storeid, keyword: buyer.nickname })).data
    const { orderlist } = (await callAction(city, '&p=store&do=orderList', { storeid, userid: buyer.mid })).data
    return {
      money: Number(todaymoney),
      chart: chart.yaxis.reduce((sum: number, one: number) => sum + one, 0),
      orders: todayordernum,
      customer: list[0] && [Number(list[0].allordermoney), list[0].allordernum],
      state: orderlist[0]?.statusname,
    }
  }
  const before = await told()
  const goods = city.goods(102)
  // Without a member discount or a purchase limit, three items at 50 cost exactly 150.
  Object.assign(goods, { store: 2, price: 50, memberOff: 0, limit: 0 })
  const order = pay(city, placeOrder(city, buyer, { items: [{ goods, num: 3 }] }), buyer, 'wechat')
  const grown = (money: number, orders: number) => ({
    money: before.money + money,
    chart: before.chart + money,
    orders: before.orders + orders,
  })
  expect(await told()).toEqual({ ...grown(150, 1), customer: [150, 1], state: '待使用' })
  refund(city, order, 1)
  // Refunding one item takes off 50, but the order still counts as one.
  expect(await told()).toEqual({ ...grown(100, 1), customer: [100, 1], state: '待使用，已退 ¥50.00' })
  refund(city, order)
  // Without a count, the refund covers the two items left. The order stops counting, and the
  // customer drops out of the list.
  expect(await told()).toEqual({ ...grown(0, 0), customer: undefined, state: '已退款' })
})
