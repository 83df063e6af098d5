/*
 * Tests hotel bookings on two levels. The first tests call the date and time functions directly,
 * under Vitest's fake timers where the current time matters. The others open whole pages with
 * `openApp`, tap and type as a user does, and then check the visible text, the requests sent and
 * the records in `app.city`. Tests that need a certain time of day replace `city.now` while the
 * app opens, and `app.pass` lets time go by.
 */
import { expect, test, vi } from 'vitest'
import { dateInDays, toTimestamp } from '@/app/clock'
import { formatDateTime } from '../../../demo/city/calendar'
import { rooms } from '../../../demo/hotel/rooms'
import { openApp } from '../../../test/app'
import { arrivalOptions, nextOccurrence, oneHourLater, secondsBetween } from './bookingTimes'
import { countNights, dayParts, parseStay } from './stay'

const hotel = 'pagesA/hotelhomepage'

test('dates of a stay are normalized, and an invalid stay becomes one night from today', () => {
  // The month without its zero matters because `parseStay` compares days as strings. Unpadded,
  // "2099-2-28" would sort after "2099-03-02", and the stay would shrink to one night.
  const stay = parseStay('2099-2-28', '2099-03-02')
  expect(stay).toEqual({ start: '2099-02-28', end: '2099-03-02' })
  expect(countNights(stay)).toBe(2)
  expect(dayParts('2099-02-28')).toEqual({ month: 2, day: 28, week: '周六' })
  expect(oneHourLater('23:30')).toBe('00:30')
  // An invalid or past stay becomes one night from today.
  for (const odd of [['2020-01-01', '2020-01-02'], ['2099-03-02', '2099-03-01'], ['x', 'y'], []]) {
    // The cast lets TypeScript accept spreading lists of different lengths; the empty one tests
    // the default parameters. Only the nights are compared, since the reversed pair keeps its own
    // first day, 2099-03-02, and ends on the next.
    expect(countNights(parseStay(...(odd as [])))).toBe(1)
  }
  // A stay that has already begun keeps its last day.
  expect(parseStay('2020-01-01', '2099-03-02')).toEqual({ start: dateInDays(), end: '2099-03-02' })
})

test('a booking time after midnight belongs to the next day', () => {
  // Months count from 0 here, so this is 12 June, 23:40 in UTC+8. 00:00 is long past and moves to
  // the 13th, while 23:30 passed only 10 minutes ago, within the 15 minutes allowed.
  vi.useFakeTimers({ now: Date.UTC(2026, 5, 12, 15, 40) })
  expect(nextOccurrence('00:00')).toBe(toTimestamp('2026-06-13'))
  expect(nextOccurrence('23:30')).toBe(toTimestamp('2026-06-12 23:30'))
  vi.useRealTimers()
  // 00:30 minus 23:30 is -82,800 seconds; adding a day of 86,400 gives 3600.
  expect(secondsBetween('23:30', '00:30')).toBe(3600)
  expect(secondsBetween('14:05', '16:05')).toBe(7200)
})

test('a customer can select only future arrival times within the stay', () => {
  // Returns the name, first time and last time of each offered day. `arrivalOptions` leaves out
  // days without times, so `children` has at least one entry.
  const offered = (now: string, nights: number) => {
    // The explicit offset makes the moment independent of the time zone of the machine that runs
    // the test.
    vi.useFakeTimers({ now: Date.parse(`${now}+08:00`) })
    const times = arrivalOptions({ start: '2026-06-13', end: `2026-06-${13 + nights}` }).map(({ id, children }) => [
      id,
      children[0].id,
      children.at(-1)!.id,
    ])
    vi.useRealTimers()
    return times
  }
  // After midnight, a booking is for the coming night, not for the current one.
  const [first, second] = [
    ['6月13日', '14:00', '23:30'],
    ['6月14日', '01:00', '11:30'],
  ]
  // 01:00 to 13:30 on the 13th are still ahead, but lie before check-in. On the 14th the list
  // stops at 11:30, because the check-out time of 12:00 is itself excluded.
  expect(offered('2026-06-13T00:02', 1)).toEqual([first, second])
  // With two nights, check-out is on the 15th, so the 14th is offered up to 23:30.
  expect(offered('2026-06-13T15:10', 2)).toEqual([
    ['6月13日', '15:30', '23:30'],
    ['6月14日', '01:00', '23:30'],
  ])
  // No half hour is left on the 13th after 23:40, so that day disappears from the choices.
  expect(offered('2026-06-13T23:40', 1)).toEqual([second])
})

test('the selected dates stay when the customer opens another hotel', async () => {
  const app = await openApp(`${hotel}/hotellist/hotellist`)
  await app.tap('灯塔客栈')
  await app.tap('1晚')
  // Positions among the selectable days, not dates: three days apart gives three nights, whatever
  // day the test runs.
  for (const at of [3, 6]) {
    app.frame
      .contentDocument!.querySelectorAll<HTMLElement>('.van-calendar__day[role=gridcell]:not([class*=disabled])')
      [at].click()
    // The calendar must handle the first click before the days are queried again for the second.
    await app.settle()
  }
  await app.see('共3晚')
  await app.tap('确认')
  await app.goBack()
  await app.tap('茶山民宿')
  await app.see('3晚')
})

test.each(['reopened', 'searched'])(
  'after midnight, the hotel search shows the new date when it is %s',
  async (how) => {
    const app = await openApp(`${hotel}/hotelhomepage`, (city) => {
      // Ten seconds before midnight, so passing 20 seconds leads into 28 February.
      city.now = () => Date.parse('2027-02-27T23:59:50+08:00')
    })
    await app.see('2月27日')
    // Typed before midnight and checked at the end: renewing the date must not clear the rest of
    // the form.
    await app.type('酒店/地名/关键词', '灯塔')
    await app.pass(20_000)
    if (how === 'searched') {
      await app.tap('查找酒店')
      await app.see('灯塔客栈')
      // 2027 is no leap year, so the night after 28 February ends on 1 March.
      expect(await app.address()).toContain('startymr=2027-02-28&endymr=2027-03-01')
      await app.goBack()
    } else await app.leaveAndReturn()
    await app.see('2月28日')
    expect(app.getFieldValue('酒店/地名/关键词')).toBe('灯塔')
  },
)

test('a booking from a page opened before midnight asks the customer to confirm the new date', async () => {
  const app = await openApp(`${hotel}/Hoteldetails/Hoteldetails?hotelid=9`, (city) => {
    city.now = () => Date.parse('2027-02-27T23:59:50+08:00')
  })
  await app.see('2月27日')
  // The page stays open across midnight without being shown again, so the outdated day has to be
  // noticed when the customer taps.
  await app.pass(20_000)
  await app.tap('订', '看灯塔的房间')
  await app.see('所选时间已过，请重新确认')
  await app.see('2月28日')
})

test('a hotel order has the rooms, the total and the times that the checkout showed', async () => {
  const app = await openApp(`${hotel}/hotelhomepage`)
  await app.tap('设置价格')
  await app.tap('200-400')
  await app.tap('确认')
  await app.tap('查找酒店')
  await app.see('灯塔客栈')
  expect(app.sent('&p=hotel&do=hotelList').at(-1)).toMatchObject({ minprice: '200', maxprice: '400', sort: '' })
  await app.tap('灯塔客栈')
  await app.tap('看灯塔的房间')
  await app.see('宠物同住')
  await app.tap('预订')

  await app.tap('增加')
  // Two rooms at 428 each.
  await app.see('856')
  await app.tap('积分抵现')
  await app.settle()
  // Read after the points are deducted and before the order is submitted. The page may have
  // whitespace before the decimals, so they are captured separately and joined below.
  const total = app.text().match(/¥(\d+)\s*(\.\d+)\s*明细/)!
  // The first attempt has no arrival time and must be refused; the order follows once a time is
  // chosen.
  await app.tap('提交订单')
  await app.see('请选择到店时间')
  await app.tap('请选择时间')
  await app.tap('确认')
  await app.tap('提交订单')
  await app.see('支付')
  const order = app.city.orders.at(-1)!
  expect(order).toMatchObject({ plugin: 'hotel', store: 9, state: 'unpaid', lines: [{ num: 2 }] })
  expect(order.price.toFixed(2)).toBe(total[1] + total[2])
  // From 14:00 to 12:00 on the next day.
  expect((order.stay!.end - order.stay!.start) / 3_600_000).toBe(22)
  // A length of 22 hours would also fit a shifted stay, so the end is checked by itself.
  expect(formatDateTime(order.stay!.end)).toContain('12:00')
})

test('a room can be booked for an hour that crosses midnight', async () => {
  const [today, tomorrow] = [0, 1].map((days) => dateInDays(days))
  const query = `id=19104&roomtype=2&starttim=23:30&endtim=00:30&startdate=${today} 23:30:00&enddate=${tomorrow} 00:30:00`
  const app = await openApp(`${hotel}/hotelconfirmorder/hotelconfirmorder?${query}`)
  await app.see('入住时间:23:30-00:30,¥88.00/小时')
  await app.tap('提交订单')
  await app.see('支付')
  expect(app.sent('&p=hotel&do=createOrder')).toMatchObject([{ remark: '23:30-00:30' }])
})

test.each(['comes with the address', 'expired while the page was open'])(
  'an expired booking hour that %s moves to the next available day',
  async (how) => {
    const [past, today] = [-1, 0].map((days) => dateInDays(days))
    const hour = (day: string) => `starttim=10:05&endtim=11:05&startdate=${day} 10:05:00&enddate=${day} 11:05:00`
    const isOld = how === 'comes with the address'
    const app = await openApp('', (city) => {
      // Five minutes after 10:05, so today's hour can still be booked, and an address with
      // yesterday's date moves to today.
      city.now = () => Date.parse(`${today}T10:10:00+08:00`)
    })
    await app.visit(`${hotel}/hotelconfirmorder/hotelconfirmorder?id=19104&roomtype=2&${hour(isOld ? past : today)}`)
    const days = isOld ? 0 : 1
    if (!isOld) {
      // Half an hour later it is 10:40, past the limit of 10:20, so the hour moves to tomorrow.
      await app.pass(1_800_000)
      await app.tap('提交订单')
      await app.see('所选时间已过，请重新确认')
    }
    const { month, day } = dayParts(dateInDays(days))
    await app.see(`${month}月${day}日`)
    await app.tap('提交订单')
    await app.see('支付')
    // `toMatchObject` also compares array lengths: exactly one order request may exist, so the
    // refused first attempt sent none.
    expect(app.sent('&p=hotel&do=createOrder')).toMatchObject([
      {
        starttime: String(toTimestamp(`${dateInDays(days)} 10:05`)),
        endtime: String(toTimestamp(`${dateInDays(days)} 11:05`)),
      },
    ])
  },
)

test('for a stay on a later day, the first arrival time is 14:00', async () => {
  const [start, end] = [3, 4].map((days) => dateInDays(days))
  const query = `id=19105&roomtype=1&completestart=${start}&completeend=${end}`
  const app = await openApp(`${hotel}/hotelconfirmorder/hotelconfirmorder?${query}`)
  await app.tap('请选择时间')
  await app.tap('确认')
  await app.see('14:00')
  await app.tap('提交订单')
  expect(app.sent('&p=hotel&do=createOrder')[0].remark).toMatch(/日 14:00$/)
})

test("a room that is fully booked or taken off sale meanwhile can't be ordered", async () => {
  const app = await openApp(`${hotel}/Hoteldetails/Hoteldetails?hotelid=9`, (city) => {
    // Another guest already has one of the two rooms.
    rooms(city).find(({ id }) => id === 19106)!.count = 2
  })
  await app.tap('订', '阁楼')
  await app.tap('请选择时间')
  await app.tap('确认')
  const room = rooms(app.city).find(({ id }) => id === 19106)!
  // Changed only after the checkout has loaded, so the page still shows the room as available when
  // the order is submitted.
  room.count = 1
  await app.tap('提交订单')
  await app.see('有变动，请核对后再提交')
  await app.see('所选时间已订满')
  await app.tap('确定')
  room.count = 2
  await app.leaveAndReturn()
  room.on = false
  await app.tap('提交订单')
  await app.see('这个房间已经下架了')
  await app.tap('确定')
  // The message appears only once, although the server also refuses the new price calculation.
  expect(app.text()).not.toContain('这个房间已经下架了')
  expect(app.city.orders.filter(({ about, state }) => about === 19106 && state === 'unpaid')).toEqual([])
})

test('a price increase is shown before the hotel order is placed', async () => {
  const app = await openApp(`${hotel}/Hoteldetails/Hoteldetails?hotelid=9`)
  await app.tap('订', '看灯塔的房间')
  await app.tap('请选择时间')
  await app.tap('确认')
  await app.see('428')
  // The checkout already shows 428. The first submission must only announce the change; the second
  // orders at 448.
  rooms(app.city).find(({ id }) => id === 19105)!.price += 20
  await app.tap('提交订单')
  await app.see('有变动')
  await app.tap('确定')
  await app.see('448')
  await app.tap('提交订单')
  await app.see('支付')
  expect(app.city.orders.at(-1)).toMatchObject({ about: 19105, price: 448 })
})

test('saving a room without changes keeps its data, for each type of room', async () => {
  for (const id of [19112, 19103, 19104]) {
    const app = await openApp(`${hotel}/hoteledit/hoteledit?sid=19003&id=${id}`, (city) => {
      // Puts all rooms into the store named in the address, so that one address works for the
      // three ids.
      for (const room of rooms(city)) room.store = 19003
    })
    // A copy is needed: if saving changes the record in place, a mere reference would equal itself
    // whatever was lost.
    const before = structuredClone(rooms(app.city).find((room) => room.id === id))
    await app.tap('确认修改')
    await app.see('修改成功')
    expect(rooms(app.city).find((room) => room.id === id)).toEqual(before)
  }
})

test('a merchant takes a room off sale and creates a new room', async () => {
  const app = await openApp(`${hotel}/roomlist/roomlist?sids=19003`)
  await app.tap('更多操作', '采茶房')
  await app.tap('下架')
  await app.see('下架成功')
  await app.tap('已下架')
  expect(app.text()).not.toContain('老屋整院')
  await app.tap('创建房间')
  await app.type('请填写房间名', '竹楼')
  await app.type('请输入房间数量', '2')
  await app.type('请输入价格', '2600000')
  await app.tap('发布信息')
  await app.see('请填写正确的价格')
  await app.tap('确定')
  await app.type('请输入价格', '260')
  await app.tap('发布信息')
  await app.see('发布成功')
  // The new room is the last record and starts off sale.
  expect(rooms(app.city).at(-1)).toMatchObject({ name: '竹楼', price: 260, store: 19003, on: false })
})
