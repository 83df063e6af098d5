import { day, formatDate, formatDateTime, hour, startOfDay } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Goods } from '../city/goods.ts'
import type { Order } from '../city/orders.ts'
import { houseAt } from '../city/streets.ts'

/** Weekday (0: Sunday), starting hour, and duration in hours of the first activities. */
const usual: Record<number, [weekday: number, hour: number, hours: number]> = {
  901: [6, 10, 2],
  902: [0, 15, 2],
  903: [6, 6, 2],
  904: [0, 8, 9],
  905: [3, 19, 2],
  906: [5, 20, 2],
  907: [6, 14, 2],
}
/** Activities that don't take place at their store. */
const elsewhere: Record<number, { address: string; lat: number; lng: number }> = {
  903: { address: '望湖路 1 号 湖边石阶', ...houseAt('望湖路', 1) },
}

/** Returns the times of an activity and of its sign-up. */
export function getActivityTimes({ id, starts, ends, form }: Goods) {
  const { activestarttime, activeendtime } = form
  const times = { enrollstarttime: starts, enrollendtime: ends }
  if (activestarttime) {
    return { activestarttime: Number(activestarttime), activeendtime: Number(activeendtime), ...times }
  }
  const [weekday, at, hours] = usual[id] ?? [6, 10, 2]
  // The first matching weekday after the end of the sign-up.
  const start = [0, 1, 2, 3, 4, 5, 6, 7]
    .map((ahead) => startOfDay(ends) + ahead * day + at * hour)
    .find((time) => time >= ends && new Date(formatDate(time)).getUTCDay() === weekday)!
  return { activestarttime: start, activeendtime: start + hours * hour, ...times }
}

/** `addresstype` 0: at the store, 1: at another address. */
export function getActivityAddress({ id, form }: Goods) {
  const { addresstype, address, lat, lng } = form
  const own = addresstype ? addresstype === '1' && { address, lat, lng } : elsewhere[id]
  return own ? { addresstype: 1, ...own } : { addresstype: 0, address: '', lat: '', lng: '' }
}

/** Returns the place and time of an activity, for the page of its order. */
export function getMeetingInfo(city: City, { plugin, lines: [{ goods }] }: Order) {
  if (plugin !== 'activity' || !goods) return { addresstype: 0, time: '' }
  const activity = city.goods(goods)
  const { addresstype, address: activityAddress, lat: activityLat, lng: activityLng } = getActivityAddress(activity)
  const { activestarttime, activeendtime } = getActivityTimes(activity)
  const time = [activestarttime, activeendtime].map(formatDateTime).join(' 至 ')
  return { addresstype, activityAddress, activityLat, activityLng, time }
}
