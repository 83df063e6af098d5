/*
 * Checks the hotel rules that span several modules: replacing an unpaid booking, the cancellation
 * fee, the refund texts and the filter by city. Most tests create a fresh city and go through
 * `callAction`, as a request from the app would, so they cover field parsing as well. The fee test
 * calls its function directly with a minimal order.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import { day } from '../city/calendar.ts'
import { isValidOrder, type Order, pay, placeOrder } from '../city/orders.ts'
import { getCodes } from '../orders/codes.ts'
import { decideReturn, requestReturn } from '../orders/returns.ts'
import { rooms } from './rooms.ts'
import { calculateCancelFee } from './stay.ts'

test('a member can replace an unpaid booking of the last room with a shorter stay', async () => {
  const city = createCity()
  // The hotel has just one room of this type, so the second booking fits only if the first gives
  // way.
  const room = rooms(city).find(({ id }) => id === 19107)!
  const book = (nights: number) => {
    // Requests carry seconds, while `city.now()` is in ms.
    const starttime = city.now() / 1000 + 10 * 86_400
    const endtime = starttime + nights * 86_400
    const guest = { thname: '林夏', thmobile: '13800001001' }
    return callAction(city, '&p=hotel&do=createOrder', { id: room.id, starttime, endtime, ...guest })
  }
  expect(await book(2)).toMatchObject({ errno: 0 })
  expect(await book(1)).toMatchObject({ errno: 0 })
  const orders = city.orders.filter(({ about, plugin }) => plugin === 'hotel' && about === room.id)
  // The orders are in the order of booking: the first was cancelled, and the second holds the
  // room.
  expect(orders.map(isValidOrder)).toEqual([false, true])
})

test('the cancellation fee for two rooms never includes the deposit', () => {
  const stay = { start: 0, end: 86_400_000, kind: 1, deposit: 200 }
  // `stay.deposit` covers the whole order, not one room. Without it, 870.73 - 200 = 670.73
  // remains, which is less than one night in both rooms at 2 × 338 = 676.
  const order = { stay, price: 870.73, lines: [{ price: 338, num: 2 }] } as Order
  expect(calculateCancelFee(order, stay.start, 2)).toBe(670.73)
})

test('after a late cancellation, guest and owner see the refund without the fee', async () => {
  const city = createCity()
  const [guest] = city.members
  // The stay starts now, so the cancellation is late. One of the two nights is kept as the fee:
  // 700 / 2 = 350.
  const stay = { start: city.now(), end: city.now() + 2 * day, kind: 1, deposit: 0 }
  const room = { plugin: 'hotel', subject: '湖景房', store: 2, price: 700, handover: 'store', stay } as const
  const order = pay(city, placeOrder(city, guest, room), guest, 'wechat')
  // Returns the text of the order page first, then the status in the store's list, which is
  // requested with the owner's token.
  const texts = async () => {
    const { token } = city.member(city.store(2).owner)
    const { orderlist } = (await callAction(city, '&p=store&do=orderList', { storeid: 2, token: token! })).data
    return [
      (await callAction(city, '&p=pay&do=orderDetail', { orderid: order.id })).data.tiptext,
      orderlist[0].statusname,
    ]
  }
  const codes = getCodes(city, order).map(({ text }) => text)
  const request = requestReturn(city, order, { codes, reason: '去不了了', detail: '' })
  expect(await texts()).toEqual(['申请退 ¥350.00', '退款中，申请退 ¥350.00'])
  decideReturn(city, request, true)
  expect(await texts()).toEqual(['已退 ¥350.00', '已退款，已退 ¥350.00'])
})

test('the hotel list shows only hotels in the selected city', async () => {
  const city = createCity()
  const found = async (aid: string) => {
    const [{ data: list }, { data: index }] = [
      await callAction(city, '&p=hotel&do=hotelList', { aid }),
      await callAction(city, '&p=hotel&do=hotelIndex', { aid }),
    ]
    return [list.list.length > 0, index.recommend.length > 0]
  }
  expect(await found('1')).toEqual([true, true])
  expect(await found('2')).toEqual([false, false])
})
