import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { type Bill, isValidOrder } from '../city/orders.ts'
import { perCity } from '../city/records.ts'

/** A use of the membership card at a store: a paid bill, or a use recorded by a clerk. */
export interface CardUse {
  /** The order's id, if there is an order. */
  id: number
  member: number
  store: number
  /** Id of the gift pack, if a gift pack was used. */
  pack?: number
  bill?: Bill
  /** Missing if the member paid in the app. */
  clerk?: number
  time: number
}

/** Newest first. */
export const cardUses = perCity((): CardUse[] => [])

/** Yuan that the card has saved a member, on orders and on bills recorded by clerks. */
export function getCardSavings(city: City, { mid }: Member) {
  const orders = city.orders.filter((order) => order.buyer === mid && order.paid && isValidOrder(order))
  const recorded = cardUses(city).filter((one) => one.member === mid && one.clerk)
  return roundToCents([...orders, ...recorded].reduce((sum, { bill }) => sum + (bill?.memberOff ?? 0), 0))
}
