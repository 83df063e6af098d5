import { Refusal } from '../city/actions.ts'
import { day, formatDate, hour, toTimestamp } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { type Bill, emptyBill, getAvailablePoints, isValidOrder, type Order, pointsPerYuan } from '../city/orders.ts'
import { perCity } from '../city/records.ts'
import { spendingDiscounts } from '../orders/terms.ts'
import { firstRooms } from './firstRooms.ts'

/** A type of room in a hotel. */
export interface Room {
  id: number
  store: number
  /** 1: single room, 2: suite, 3: hourly room. */
  kind: number
  name: string
  /** In m². */
  size: number
  /** Number of rooms of this type. */
  count: number
  beds: number
  /** Per night or, for an hourly room, per hour. */
  price: number
  deposit: number
  breakfast: boolean
  balcony: boolean
  on: boolean
  picture: string
  pictures: string[]
  about: string
  remind: string
  /** Only for suites: how many rooms, living rooms, bathrooms and kitchens. */
  suite?: number[]
  /** Ids of `roomServices` and `roomFittings`. */
  services: number[]
  fittings: number[]
}

const tags = (first: number, ...titles: string[]) =>
  titles.map((title, at) => ({ id: first + at, title, image: '/pictures/icons/hotel/choose.png' }))
export const roomServices = tags(1, '叫醒服务', '免费矿泉水', '延迟退房', '接站', '宠物同住')
export const roomFittings = tags(11, '空调', '热水淋浴', '浴缸', '吹风机', '电视', '书桌')

export const rooms = perCity(() =>
  firstRooms.map((row, at): Room => {
    const id = 19101 + at
    const view = (what: string) => `/pictures/homes/${what}-${id}.png`
    return {
      id,
      beds: 1,
      deposit: 0,
      breakfast: false,
      balcony: false,
      on: true,
      picture: view('bedroom'),
      pictures: [view('bedroom'), view(row.kind === 2 ? 'living' : 'balcony')],
      about: '',
      remind: '',
      services: [1, 2],
      fittings: [11, 12, 14, 15],
      ...row,
    }
  }),
)

export const getAvailableRooms = (city: City, store: number) =>
  rooms(city).filter((room) => room.store === store && room.on)
/** Returns the lowest price per night. If the hotel only has hourly rooms, it is the price per hour. */
export function getLowestRoomPrice(city: City, store: number) {
  const all = getAvailableRooms(city, store)
  const nightly = all.filter(({ kind }) => kind !== 3)
  return Math.min(...(nightly.length ? nightly : all).map(({ price }) => price))
}

/** Start and end of a stay, in ms. */
export interface Period {
  start: number
  end: number
}

export const getOverlappingOrders = (city: City, room: Room, { start, end }: Period) =>
  city.orders.filter(
    (order) =>
      order.plugin === 'hotel' &&
      order.about === room.id &&
      isValidOrder(order) &&
      order.stay &&
      order.stay.start < end &&
      order.stay.end > start,
  )

/** Returns how many rooms of this type are free during the whole period. */
export function countFreeRooms(room: Room, { start, end }: Period, taken: Order[]) {
  const step = room.kind === 3 ? 10 * 60_000 : day
  const moments = Array.from({ length: Math.ceil((end - start) / step) }, (_, at) => start + at * step)
  const busy = moments.map((moment) =>
    taken.reduce((sum, { stay, lines }) => (stay!.start <= moment && stay!.end > moment ? sum + lines[0].num : sum), 0),
  )
  return Math.max(0, room.count - Math.max(0, ...busy))
}

/** Check-in is at 14:00, check-out at 12:00. */
export function createStayPeriod(arrival: number, nights: number): Period {
  const noon = toTimestamp(formatDate(arrival), '12:00')
  return { start: noon + 2 * hour, end: noon + nights * day }
}

/** Reads the period from a request, where it is in seconds. For nightly rooms, only the days count. */
export function parseStayPeriod(city: City, room: Room, { starttime, endtime }: Record<string, string>): Period {
  const [start, end] = [Number(starttime) * 1000, Number(endtime) * 1000]
  if (!(start > 0 && end > start)) throw new Refusal('请选择入住和离店时间')
  if (start < city.now() - day || end - start > 90 * day) throw new Refusal('请重新选择入住日期')
  if (room.kind !== 3) return createStayPeriod(start, Math.ceil((end - start) / day))
  if (end - start > day) throw new Refusal('钟点房最长可订一天')
  return { start, end }
}

/** Started nights and hours count in full. */
export function calculateStayBill(
  city: City,
  guest: Member,
  room: Room,
  { start, end }: Period,
  num: number,
  withPoints: boolean,
) {
  const units = Math.ceil((end - start) / (room.kind === 3 ? day / 24 : day) - 0.001)
  const goods = roundToCents(room.price * units * num)
  const points = Math.max(0, Math.min(getAvailablePoints(city, guest), Math.floor(goods * 10)))
  const pointsOff = withPoints ? roundToCents(points / pointsPerYuan) : 0
  const deposit = room.deposit * num
  const whole = goods + deposit - pointsOff
  // A discount applies only if the price after the discount still reaches its threshold. The app's booking page shows
  // discounts this way.
  const fullOff = spendingDiscounts[room.store]?.tiers.find(([from, off]) => whole - off >= from)?.[1] ?? 0
  const bill: Bill = {
    ...emptyBill,
    goods,
    pointsOff,
    fullOff,
    pointsUsed: withPoints ? points : 0,
    total: roundToCents(whole - fullOff),
  }
  return { bill, units, points, deposit }
}
