import { type Ask, Refusal, signedIn } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { type Order, stands } from '../city/orders.ts'
import { records } from '../city/records.ts'

const prices = records(() => new Map<string, number>())

/** Remembers what a buyer has been told that something costs. */
export const tell = (city: City, { mid }: Member, what: string, price: number) =>
  void prices(city).set(`${mid} ${what}`, price)

/** Refuses to take more for it than that: the buyer has to see the new price first. */
export function keepPrice(city: City, { mid }: Member, what: string, price: number) {
  if (price > (prices(city).get(`${mid} ${what}`) ?? price)) throw new Refusal('价格有变动，请重新确认订单')
}

/** What was sent for each order. */
const received = records(() => new Map<string, Order>())

/** Makes an order of a request. Sent again before the buyer has seen that order, its answer was lost: it is the same one. */
export function orderOnce(ask: Ask, make: () => Order): Order {
  const { city, fields } = ask
  const sent = JSON.stringify([signedIn(ask).mid, { ...fields, pftdatas: '' }])
  const before = received(city).get(sent)
  if (before && !before.seen && stands(before) && before.placed > city.now() - 10 * minute) return before
  const order = make()
  received(city).set(sent, order)
  return order
}
