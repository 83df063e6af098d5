import { day } from '../city/calendar.ts'
import { cents, credit } from '../city/money.ts'
import type { Bill } from '../city/orders.ts'
import type { Past } from '../city/past.ts'
import { records } from '../city/records.ts'

/** A use of the membership card at a store: a bill that was paid, or what a clerk has recorded. */
export interface CardUse {
  id: number
  member: number
  store: number
  /** The gift pack, if it was one. */
  pack?: number
  discount: number
  amount: number
  bill?: Bill
  /** The clerk. */
  clerk?: number
  time: number
}
const found: [id: number, member: number, store: number, discount: number, amount: number, ago: number][] = [
  [30401, 1001, 2, 8.8, 60, 3],
  [30402, 1001, 1, 9, 32, 12],
  [30403, 1004, 11, 9, 45, 5],
]

export const cardUses = records(({ founded }) =>
  found.map(([id, member, store, discount, amount, ago]): CardUse => {
    const total = cents((amount * discount) / 10)
    const nothing = { freight: 0, card: 0, leaderOff: 0, pointsOff: 0, packetOff: 0, fullOff: 0, pointsUsed: 0 }
    const bill = { ...nothing, goods: amount, memberOff: cents(amount - total), total }
    return { id, member, store, discount, amount, bill, time: founded - ago * day }
  }),
)

/** The stores' side of these. */
export const past: Past[] = found.map(([, member, store, discount, amount, ago]) => [
  ago,
  (city) =>
    credit(city.store(store), cents((amount * discount) / 10), `${city.member(member).nickname}：到店买单`, city.now()),
])
