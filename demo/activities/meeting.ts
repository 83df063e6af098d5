import { day, minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Goods } from '../city/goods.ts'
import type { Order } from '../city/orders.ts'

/** When an activity is, and when people can sign up: until it begins, unless its maker has said otherwise. */
export const timesOf = ({ starts, ends, form }: Goods) => ({
  activestarttime: Number(form.activestarttime) || ends,
  activeendtime: Number(form.activeendtime) || ends + day / 8,
  enrollstarttime: starts,
  enrollendtime: ends,
})

/** Where it is: at its store, or at an address of its own. */
export const addressOf = ({ form }: Goods) =>
  form.addresstype === '1'
    ? { addresstype: 1, address: form.address, lat: form.lat, lng: form.lng }
    : { addresstype: 0, address: '' }

/** Where and when those are expected who have signed up, as the page of their order reads it. */
export function meetingOf(city: City, { plugin, lines: [{ goods }] }: Order) {
  if (plugin !== 'activity' || !goods) return { addresstype: 0, time: '' }
  const activity = city.goods(goods)
  const { addresstype, address: activityAddress, lat: activityLat, lng: activityLng } = addressOf(activity)
  const { activestarttime, activeendtime } = timesOf(activity)
  const time = [activestarttime, activeendtime].map(minuteText).join(' 至 ')
  return { addresstype, activityAddress, activityLat, activityLng, time }
}
