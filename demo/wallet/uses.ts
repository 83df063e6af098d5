import type { Bill } from '../city/orders.ts'
import { records } from '../city/records.ts'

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
export const cardUses = records((): CardUse[] => [])
