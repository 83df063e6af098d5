import type { City } from './city.ts'
import { type Currency, credit } from './money.ts'
import { cancel, type Order, type PaymentMethod, pay, placeOrder, refund } from './orders.ts'

/** An event that happened `ago` days before the city starts. */
export type PastEvent = [ago: number, happen: (city: City) => void]

/** Changes a member's balance, or another currency if `kind` is set. */
export const pastCredit = (ago: number, mid: number, amount: number, text: string, kind?: Currency): PastEvent => [
  ago,
  (city) => credit(city.member(mid), amount, text, city.now(), kind),
]

interface Bought {
  id: number
  ago: number
  buyer: number
  goods: number
  num?: number
  /** If undefined, the order is unpaid. */
  way?: PaymentMethod
  /** Id of the order that started the group. */
  group?: number
  /** By default, the order keeps the state that it has after the payment. */
  state?: Order['state']
}

export const pastOrder = ({ id, ago, num = 1, way, state, group, ...row }: Bought): PastEvent => [
  ago,
  (city) => {
    const [buyer, goods] = [city.member(row.buyer), city.goods(row.goods)]
    const options = goods.specs.map((spec) => spec.options[0].id)
    const handover = goods.kind === 'citydelivery' ? 'rider' : undefined
    const address = goods.sent || handover ? buyer.addresses[0] : undefined
    const order = placeOrder(city, buyer, { id, items: [{ goods, num, options }], address, handover })
    if (way) pay(city, order, buyer, way)
    if (state === 'cancelled') cancel(city, order, buyer)
    else if (state === 'refunded') refund(city, order)
    else if (state) Object.assign(order, { state, waits: undefined, group })
  },
]
