/*
 * Tests what happens to orders when time passes or their item disappears. Each entry in ways pairs
 * a function that creates an unpaid order with one that spoils it, and a shared test then tries to
 * pay and expects a cancelled order and an untouched balance. The other tests cover a booking that
 * frees its room, fees, a prize, a red packet and hotel refunds. Each test creates its own city,
 * so changes to its clock and goods don't reach the others.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import { formatDate, formatDateTime, hour, minute, toTimestamp } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { deleteAccount } from '../city/members.ts'
import { getNetRevenue, pay } from '../city/orders.ts'
import { remove } from '../city/records.ts'
import { people } from '../dating/data.ts'
import { getBusinessCard } from '../directory/cards.ts'
import { getMerchant } from '../directory/merchants.ts'
import { getService } from '../homemaking/services.ts'
import { rooms } from '../hotel/rooms.ts'
import { getJob } from '../jobs/jobs.ts'
import { getPost } from '../posts/posts.ts'
import { cartItems } from '../takeout/cart.ts'

type Fields = Record<string, string | number>

/**
 * Reads the clock once and then freezes it at the new time, so a pass of 0 just stops it. It only
 * changes the time: a test that needs due events has to run them itself.
 */
function pass(city: City, ms: number) {
  const time = city.now() + ms
  city.now = () => time
}
const data = async (city: City, action: string, fields: Fields = {}) => (await callAction(city, action, fields)).data
const guest = { thname: '林夏', thmobile: '13800001001' }

/**
 * from and to are milliseconds from now, while the action takes seconds. The result is a function,
 * so the times are worked out when the room is booked, and a second call after pass asks for a
 * later stay.
 */
const room = (id: number, from: number, to: number) => (city: City) =>
  data(city, '&p=hotel&do=createOrder', {
    id,
    ...guest,
    starttime: (city.now() + from) / 1000,
    endtime: (city.now() + to) / 1000,
  })
async function dish(city: City) {
  const store = city.store(city.goods(1203).store)
  // The store opened an hour ago and closes in 20 minutes: at 12:00 this gives 11:00 to 12:20. So
  // the dish can be ordered now, but no longer be paid 25 minutes later.
  store.hours = [-60, 20].map((ahead) => formatDateTime(city.now() + ahead * minute).slice(11)).join('-')
  cartItems(city).push({ id: 1, mid: 1001, goods: 1203, option: 0, num: 1 })
  const told = { sid: store.id, buytype: 0, ...guest }
  const { info } = await data(city, '&p=citydelivery&do=createDeliveryOrder', told)
  await data(city, '&p=pay&do=getOrderInfo', { deliverystring: info })
  return { orderid: city.orders.at(-1)!.id }
}
const trip = (city: City, remarks = '准点', id = '') => {
  // start_time is in seconds and ten minutes ahead, so passing an hour puts the start in the past.
  // An empty id creates a ride; otherwise that ride is edited.
  const start = { start_lat: 30.27, start_lng: 120.15, start_address: '望湖码头', start_time: city.now() / 1000 + 600 }
  const end = { end_lat: 30.28, end_lng: 120.16, end_address: '旧码头' }
  const told = { people: 3, transport_type: 3, label_id: [], pass_by: [], remarks }
  return data(city, '&p=vehicle&do=editRoute', {
    type: 'post',
    id,
    data: JSON.stringify({ ...start, ...end, ...told }),
  })
}

/**
 * The first function creates an unpaid order. The second makes its payment impossible, for example by deleting the
 * room.
 */
const ways: Record<string, [order: (city: City) => unknown, end: (city: City) => unknown]> = {
  'a hotel night that is over': [
    (city) => {
      // Sets the clock to 11:50 on the next day, so that the 20 minutes of the second step lead
      // past noon, to 12:10.
      pass(city, toTimestamp(formatDate(city.now() + 24 * hour), '11:50') - city.now())
      return room(19101, -23 * hour, 0)(city)
    },
    (city) => pass(city, 20 * minute),
  ],
  'a hotel night in a deleted room': [
    room(19101, 24 * hour, 48 * hour),
    (city) => remove(rooms(city), ({ id }) => id === 19101),
  ],
  'a hotel hour that is over': [room(19104, -hour, 10 * minute), (city) => pass(city, 20 * minute)],
  'an activity that is over': [
    (city) => {
      Object.assign(city.goods(901).form, { activestarttime: city.now(), activeendtime: city.now() + hour })
      return data(city, '&p=pay&do=createOrder', { id: 901, num: 1, specid: 1, ...guest })
    },
    (city) => pass(city, 2 * hour),
  ],
  'a dish from a closed store': [dish, (city) => pass(city, 25 * minute)],
  'a deleted dish': [dish, (city) => Object.assign(city.goods(1203), { shelf: 'bin' })],
  'an item whose seller has deleted their account': [
    (city) => data(city, '&p=pocket&do=createOrder', { id: 14, payfor: 7, addressid: 1001 }),
    (city) => deleteAccount(city, city.member(getPost(city, 14).member)),
  ],
  'a taxi ride whose driver has deleted their account': [
    async (city) => ({ orderid: await data(city, '&p=taxipay&do=pay_order', { masid: 1012, money: 23 }) }),
    (city) => deleteAccount(city, city.member(1012)),
  ],
  'the fee for a shared ride that has already started': [(city) => trip(city), (city) => pass(city, hour)],
  'the fee for a deleted shared ride': [
    (city) => trip(city),
    (city) => callAction(city, '&p=vehicle&do=delMyRelease', { id: 90_001 }),
  ],
  'pinning a closed job': [
    (city) => data(city, '&p=recruit&do=recruitTop', { type: 'post', recruit_id: 22012, top_day: 7 }),
    (city) => callAction(city, '&p=recruit&do=recruitChangeStatus', { id: 22012, status: 5 }),
  ],
  'the fee for a deleted job': [
    (city) => {
      // The form of an existing job is sent again to create a new one. The second step deletes it
      // as 90_001, the id that the first new record gets in a fresh city.
      const { form } = getJob(city, 22012)
      return data(city, '&p=recruit&do=editRecruit', { type: 'post', sid: 2, data: JSON.stringify(form) })
    },
    (city) => callAction(city, '&p=recruit&do=deleteRecruit', { id: 90_001 }),
  ],
  'pinning an expired business card': [
    (city) => data(city, '&p=citycard&do=renewCityCard', { cardid: 1, objid: 11, type: 2 }),
    (city) => Object.assign(getBusinessCard(city, 1), { ends: city.now() }),
  ],
  'the phone number of a closed merchant': [
    (city) => data(city, '&p=yellowpage&do=pageQuery', { id: 15001 }),
    (city) => Object.assign(getMerchant(city, 15001), { closed: true }),
  ],
  'pinning a deleted ad': [
    (city) => data(city, '&p=pocket&do=createOrder', { id: 7, payfor: 2, num: 3 }),
    (city) => callAction(city, '&p=pocket&do=delete', { id: 7 }),
  ],
  'the fee for a deleted home': [
    async (city) => {
      const { id } = await data(city, '&p=house&do=releaseOldHouse', { title: '朝南小屋', address: '望湖路 2 号' })
      return data(city, '&p=house&do=createOrder', { id })
    },
    (city) => callAction(city, '&p=house&do=del', { id: 90_001 }),
  ],
  'pinning a closed service demand': [
    (city) => data(city, '&p=housekeep&do=TopDemand', { id: 18206, day: 1 }),
    (city) => callAction(city, '&p=housekeep&do=changeDemandStatus', { id: 18206, dostatus: 0 }),
  ],
  'a deleted service': [
    (city) => data(city, '&p=housekeep&do=creatOrderApi', { id: 18104, num: 1, expressid: 1001 }),
    (city) => Object.assign(getService(city, 18104), { state: 'gone' }),
  ],
  'pinning a rejected dating profile': [
    (city) => data(city, '&p=dating&do=applyTop', { day: 1 }),
    (city) => Object.assign(people(city).find(({ mid }) => mid === 1001)!, { state: 'refused' }),
  ],
}

test.each(Object.entries(ways))('an expired or deleted item can no longer be paid: %s', async (_, [order, end]) => {
  const city = createCity()
  const [member] = city.members
  member.balance = 5000
  pass(city, 0)
  const { orderid } = (await order(city)) as { orderid: number }
  // Makes sure that there is something to pay: a free order would prove nothing about refused
  // payments.
  expect(city.order(orderid).price).toBeGreaterThan(0)
  await end(city)
  const { trade } = city.order(orderid)
  expect(await callAction(city, '&p=pay&do=requestPay', { order_no: trade, pay_type: 1 })).toMatchObject({ errno: 1 })
  expect([city.order(orderid).state, member.balance]).toEqual(['cancelled', 5000])
})

test('an unpaid room booking expires and frees the room for other customers', async () => {
  const city = createCity()
  pass(city, toTimestamp(formatDate(city.now() + 24 * hour), '12:00') - city.now())
  const courtyard = room(19113, hour, 23 * hour)
  const { orderid } = await courtyard(city)
  await data(city, '&p=pay&do=getOrderInfo', { orderid })
  // Hands the booking to another member, so that the next request isn't a repeat by the same
  // buyer.
  city.order(orderid).buyer = 1004
  expect(await courtyard(city)).toBe('')
  pass(city, hour / 2)
  // The times move with the clock: the first stay was from 13:00 to 11:00, this one is from 13:30
  // to 11:30. They overlap, so the room is available only because the unpaid booking has lapsed.
  expect(await courtyard(city)).toMatchObject({ status: 1 })
})

test('a fee is charged only once, and its order can be paid as long as the fee is due', async () => {
  const city = createCity()
  const [member] = city.members
  pass(city, 0)
  const ofKind = (kind: string) => city.orders.filter(({ plugin, state }) => plugin === kind && state === 'unpaid')
  const { orderid } = await trip(city, '？')
  pay(city, city.order(orderid), member, 'wechat')
  pass(city, 2 * minute)
  const before = ofKind('vehicle').length
  // Editing a ride whose fee is paid returns no order, and the number of unpaid orders stays the
  // same.
  expect(await trip(city, '准点', '90001')).toEqual([])
  expect(ofKind('vehicle')).toHaveLength(before)

  for (const money of [23, 25]) await data(city, '&p=taxipay&do=pay_order', { masid: 1012, money })
  // toMatchObject also compares the length of the list, so just one unpaid order may be left: the
  // later one, with the new amount.
  expect(ofKind('taxipay')).toMatchObject([{ price: 25 }])

  await data(city, '&p=recruit&do=editRecruit', {
    type: 'post',
    sid: 2,
    data: JSON.stringify(getJob(city, 22012).form),
  })
  // 9e5 seconds are more than ten days, so the demand's own time is still ahead when 72 hours have
  // passed.
  const demand = { visitingtime: city.now() / 1000 + 9e5, address: '18', type: '11', lat: 30.27, lng: 120.15 }
  await data(city, '&p=housekeep&do=editDemandApi', { demandinfo: btoa(JSON.stringify(demand)) })
  pass(city, 72 * hour)
  const jobs = await data(city, '&p=recruit&do=homeList', { is_private: 1, release_sid: 2 })
  const due = jobs.find(({ id }: { id: number }) => id > 90_000)
  const { list } = await data(city, '&p=housekeep&do=myDemandList')
  // Unlike the room booking above, these orders outlast a long wait, because the job and the
  // demand still need their fees.
  for (const id of [due.order_id, list[0].payorderid]) expect(city.order(id).state).toBe('unpaid')
})

test('a prize can be claimed after its goods have sold out or gone off sale', async () => {
  const city = createCity()
  // For a prize, parsePurchase skips the check that the goods are on sale. The order comes back
  // already paid, hence status 0, and the stock stays at 0 instead of turning negative.
  const goods = Object.assign(city.goods(101), { shelf: 'off', stock: 0 })
  const { status, orderid } = await data(city, '&p=pay&do=createOrder', { id: 101, num: 1, drawid: 11403, ...guest })
  expect([status, city.order(orderid).state, goods.stock]).toEqual([0, 'toUse', 0])
})

test('the unclaimed part of a red packet is refunded when its ad is deleted', async () => {
  const city = createCity()
  const author = Object.assign(city.member(1004), { token: 't-1004' })
  const before = author.balance
  await callAction(city, '&p=pocket&do=delete', { id: 4, token: 't-1004' })
  // Of the 12 in the packet, 2.4 had been claimed, so 9.6 comes back. toBeCloseTo allows for
  // floating-point rounding.
  expect(author.balance - before).toBeCloseTo(12 - 2.4)
})

// Each row has the hours until arrival and the amount that the hotel keeps: nothing at 168 hours,
// 328 at 4 hours.
test.each([
  ['early', 7 * 24, 0],
  ['late', 4, 328],
])("a room that is cancelled %s is refunded under the hotel's cancellation terms", async (_, ahead, kept) => {
  const city = createCity()
  const [member] = city.members
  member.balance = 5000
  pass(city, 0)
  const { orderid } = await room(19105, ahead * hour, (ahead + 48) * hour)(city)
  const order = pay(city, city.order(orderid), member, 'balance')
  const { checkcodes, allprice } = await data(city, '&p=pay&do=afterSale', { id: orderid })
  const codes = checkcodes.map((code: { checkcode: string }) => code.checkcode).join()
  await callAction(city, '&p=pay&do=afterSaleApply', { id: orderid, checkcodes: codes, reason: '计划有变', detail: '' })
  pass(city, 2 * minute)
  city.runDueEvents()
  // allprice was announced before the refund and must match it. In the late case the balance ends
  // at 5000 - 328 = 4672, whatever the room costs.
  expect([order.state, member.balance, Number(allprice)]).toEqual(['refunded', 5000 - kept, order.price - kept])
  expect(getNetRevenue(order)).toBe(kept)
})
