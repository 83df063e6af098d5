import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { type Order, place, whenPaid } from '../city/orders.ts'
import { records } from '../city/records.ts'

/** What follows once a fee is paid, by its order. */
const effects = records(() => new Map<number, () => void>())
whenPaid('housekeep', ({ id }, city) => effects(city).get(id)?.())

/** Asks for a fee; without a price what it is for happens at once. The number of the order, or 0. */
export function charge(city: City, payer: Member, fee: Pick<Order, 'about' | 'subject' | 'price'>, effect: () => void) {
  if (!fee.price) {
    effect()
    return 0
  }
  const order = place(city, payer, { plugin: 'housekeep', ...fee })
  effects(city).set(order.id, effect)
  return order.id
}
