/*
 * Sends bills through the same actions that the app calls, with a new city for each test. The
 * first test uses up the daily quota of discounted bills on a usual day and again on a day with
 * the extra discount, and compares the store list, the bill page and the order. The second checks
 * that an unpaid bill holds a red packet and points until it is cancelled.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getAvailablePoints, pay } from '../city/orders.ts'
import { getExtraDiscountWeekday } from '../city/stores.ts'
import { getRedPacketState, redPackets } from '../orders/packets.ts'
import { cardUses } from './cardUses.ts'

/** Sets the city's clock to a usual day or, if `best`, to a later day with the bookshop's extra discount. */
function onDay(city: City, best: boolean) {
  const days = Array.from({ length: 7 }, (_, at) => city.founded + at * day)
  // Adding eight hours before getUTCDay gives the weekday in UTC+8, whatever the time zone of the
  // machine.
  const isBest = (time: number) => new Date(time + 8 * 3_600_000).getUTCDay() === getExtraDiscountWeekday(city.store(2))
  // Looking for the day before and adding one puts the best day 1 to 7 days after the founding.
  // That is later than the usual day, so the second round starts with a new daily quota.
  const time = best ? days.find((one) => isBest(one + day))! + day : days.find((one) => !isBest(one))!
  city.now = () => time
}
const bill = '&p=halfcard&do=usePayOnline'

test('the membership card gives the same discount on all pages, for three bills per day', async () => {
  const city = createCity()
  const [member] = city.members
  // A used gift pack doesn't count as a discounted bill.
  onDay(city, false)
  // This must come first: useInfo stores the clerk's store, without which usePrivileged refuses.
  await callAction(city, '&p=halfcard&do=useInfo', { mid: member.mid, type: 2, sid: 2 })
  await callAction(city, '&p=halfcard&do=usePrivileged', { mid: member.mid, packids: '30202' })
  expect(cardUses(city)[0].pack).toBe(30202)
  for (const [best, discount] of [
    [false, 8.8],
    [true, 8.3],
  ] as const) {
    onDay(city, best)
    const { list } = (await callAction(city, '&p=halfcard&do=homeList', { page_index: 50 })).data
    expect(list.find(({ id }: { id: number }) => id === 2).discount).toBe(discount)
    const left = async () => {
      const { discount, surnum } = (await callAction(city, '&p=halfcard&do=getPayOnlineInfo', { sid: 2 })).data
      return [discount, surnum]
    }
    const order = async () => city.order((await callAction(city, bill, { sid: 2, money: 100 })).data)
    for (const surnum of [3, 2, 1]) {
      expect(await left()).toEqual([discount, surnum])
      const { data } = await callAction(city, '&p=pay&do=getOrderInfo', { orderid: (await order()).id })
      // For 100 yuan, 8.8 gives 88.00 and 8.3 gives 83.00.
      expect(data.price).toBe((discount * 10).toFixed(2))
      pay(city, city.orders.at(-1)!, member, 'wechat')
    }
    expect(await left()).toEqual([10, 0])
    // This bill stays unpaid but takes nothing from the next round's quota, because its discount
    // is 10.
    expect((await order()).price).toBe(100)
  }
})

test('cancelling an unpaid bill releases its red packet and points', async () => {
  const city = createCity()
  const [member] = city.members
  const packet = redPackets(city).find(({ id }) => id === 24101)!
  const points = getAvailablePoints(city, member)
  const { data: id } = await callAction(city, bill, { sid: 2, money: 60, redpackid: packet.id, integralstatus: 1 })
  // Placing the order already reserves the packet and the points, before any payment.
  expect(getRedPacketState(city, packet)).toBe('used')
  expect(getAvailablePoints(city, member)).toBeLessThan(points)
  const { myorder } = (await callAction(city, '&p=member&do=orderList', { status: 0 })).data
  expect(myorder[0]).toMatchObject({ id, status: 0, storename: '半亩书店', price: city.order(id).price.toFixed(2) })
  await callAction(city, '&p=pay&do=cancelOrder', { id })
  expect([getRedPacketState(city, packet), getAvailablePoints(city, member)]).toEqual(['free', points])
})
