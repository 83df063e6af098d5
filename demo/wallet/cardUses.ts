import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { type Bill, isValidOrder } from '../city/orders.ts'
import { perCity } from '../city/records.ts'

/** A use of the membership card at a store: a bill that was paid, or what a clerk has recorded. */
export interface CardUse {
  /** That of the order, where there is one. */
  id: number
  member: number
  store: number
  /** The gift pack, if it was one. */
  pack?: number
  bill?: Bill
  /** The clerk. */
  clerk?: number
  time: number
}

/** The newest first. */
export const cardUses = perCity((): CardUse[] => [])

/** What the card has saved a member: on orders, and on what clerks have recorded. */
export function getCardSavings(city: City, { mid }: Member) {
  const orders = city.orders.filter((order) => order.buyer === mid && order.paid && isValidOrder(order))
  const recorded = cardUses(city).filter((one) => one.member === mid && one.clerk)
  return roundToCents([...orders, ...recorded].reduce((sum, { bill }) => sum + (bill?.memberOff ?? 0), 0))
}
