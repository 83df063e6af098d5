import { day, formatDateTime, hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Goods } from '../city/goods.ts'
import type { Order } from '../city/orders.ts'
import { houseAt } from '../city/streets.ts'

/** Of activities that are there from the start: the day of the week, from Sunday, the hour, and how long they last. */
const usual: Record<number, [weekday: number, hour: number, hours: number]> = {
  901: [6, 10, 2],
  902: [0, 15, 2],
  903: [6, 6, 2],
  904: [0, 8, 9],
  905: [3, 19, 2],
  906: [5, 20, 2],
  907: [6, 14, 2],
}
/** One sets out from the lake instead of its store. */
const elsewhere: Record<number, { address: string; lat: number; lng: number }> = {
  903: { address: '望湖路 1 号 湖边石阶', ...houseAt('望湖路', 1) },
}

/** When an activity is, and when people can sign up. */
export function getActivityTimes({ id, starts, ends, form }: Goods) {
  const { activestarttime, activeendtime } = form
  const times = { enrollstarttime: starts, enrollendtime: ends }
  if (activestarttime) {
    return { activestarttime: Number(activestarttime), activeendtime: Number(activeendtime), ...times }
  }
  const [weekday, at, hours] = usual[id] ?? [6, 10, 2]
  // The first such moment after signing up has ended. By the city's clock, the day 0 was a Thursday.
  const start = [0, 1, 2, 3, 4, 5, 6, 7]
    .map((ahead) => Math.floor((ends + 8 * hour) / day) + ahead)
    .filter((date) => (date + 4) % 7 === weekday)
    .map((date) => date * day + (at - 8) * hour)
    .find((time) => time >= ends)!
  return { activestarttime: start, activeendtime: start + hours * hour, ...times }
}

/** Where it is: at its store, or at an address of its own. */
export function getActivityAddress({ id, form }: Goods) {
  const { addresstype, address, lat, lng } = form
  const own = addresstype ? addresstype === '1' && { address, lat, lng } : elsewhere[id]
  return own ? { addresstype: 1, ...own } : { addresstype: 0, address: '', lat: '', lng: '' }
}

/** Where and when those are expected who have signed up, as the page of their order reads it. */
export function getMeetingInfo(city: City, { plugin, lines: [{ goods }] }: Order) {
  if (plugin !== 'activity' || !goods) return { addresstype: 0, time: '' }
  const activity = city.goods(goods)
  const { addresstype, address: activityAddress, lat: activityLat, lng: activityLng } = getActivityAddress(activity)
  const { activestarttime, activeendtime } = getActivityTimes(activity)
  const time = [activestarttime, activeendtime].map(formatDateTime).join(' 至 ')
  return { addresstype, activityAddress, activityLat, activityLng, time }
}
