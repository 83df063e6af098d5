/*
 * Turns an order into a voucher entry, combining its store, the tags of its first goods and the
 * state of its codes.
 */
import { formatDate } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Order } from '../city/orders.ts'
import { getCodes, getExpiry } from './codes.ts'

/** A voucher is a paid or claimed order for one or more pieces. */
export function serializeVoucher(city: City, order: Order) {
  const store = city.store(order.store)
  // Only free codes count: three left adds "（3 张）" to the title, while one or none leaves the
  // plain subject.
  const left = getCodes(city, order).filter(({ state }) => state === 'free').length
  return {
    id: order.id,
    orderid: order.id,
    orderno: order.number,
    storeid: store.id,
    storename: store.name,
    storelogo: store.logo,
    title: left > 1 ? `${order.subject}（${left} 张）` : order.subject,
    sub_title: city.goods(order.lines[0].goods).tags.join(' ') || '不限',
    starttime: formatDate(order.placed),
    endtime: formatDate(getExpiry(city, order)),
  }
}
