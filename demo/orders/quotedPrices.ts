import { type ActionContext, Refusal, requireMember } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { isValidOrder, type Order } from '../city/orders.ts'
import { perCity } from '../city/records.ts'

const prices = perCity(() => new Map<string, number>())

/** Remembers the price that a buyer has seen. `what` identifies the purchase. */
export const rememberQuotedPrice = (city: City, { mid }: Member, what: string, price: number) =>
  void prices(city).set(`${mid} ${what}`, price)

/** Refuses an order if its price has risen since the buyer saw it. */
export function checkQuotedPrice(city: City, { mid }: Member, what: string, price: number) {
  if (price > (prices(city).get(`${mid} ${what}`) ?? price)) throw new Refusal('价格有变动，请重新确认订单')
}

/** Orders by the request that created them. */
const received = perCity(() => new Map<string, Order>())

/**
 * Creates an order for a request. If the same request comes again before the buyer has seen the order, the first
 * response got lost, and the same order is returned.
 */
export function orderOnce(context: ActionContext, make: () => Order): Order {
  const { city, fields } = context
  const sent = JSON.stringify([requireMember(context).mid, { ...fields, pftdatas: '' }])
  const before = received(city).get(sent)
  if (before && !before.seen && isValidOrder(before) && before.placed > city.now() - 10 * minute) return before
  const order = make()
  received(city).set(sent, order)
  return order
}
