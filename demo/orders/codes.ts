import { Refusal } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import type { Order } from '../city/orders.ts'
import { records } from '../city/records.ts'

/** What one piece is used with at the store. */
export interface Code {
  id: number
  text: string
  /** "asked": the buyer wants to give it back, and the store hasn't answered. */
  state: 'free' | 'used' | 'asked' | 'returned'
  used?: number
}

const kept = records(() => new Map<number, Code[]>())

/** The codes of an order, one for each piece; none where there is nothing to use at a store. */
export function codesOf(city: City, order: Order): Code[] {
  if (order.handover !== 'store' || !order.paid || order.waits) return []
  const before = kept(city).get(order.id)
  if (before) return before
  const state = { toUse: 'free', expired: 'free', refunding: 'asked', refunded: 'returned' } as const
  const codes = Array.from({ length: order.lines[0].num }, (_, at) => ({
    id: order.id * 100 + at,
    text: String(100_000_000_000 + (((order.id * 100 + at) * 7_368_787) % 900_000_000_000)),
    state: state[order.state as keyof typeof state] ?? 'used',
  }))
  kept(city).set(order.id, codes)
  return codes
}

/** What has become of the codes says how the order stands. */
export function followCodes(city: City, order: Order) {
  const states = codesOf(city, order).map(({ state }) => state)
  if (states.includes('free')) order.state = 'toUse'
  else if (states.includes('asked')) order.state = 'refunding'
  else if (states.includes('used')) order.state = 'toReview'
}

/** Uses codes, by their ids: the buyer alone with the store's password, or the store. */
export function useCodes(city: City, order: Order, ids: string[]) {
  const codes = codesOf(city, order).filter(({ id }) => ids.includes(String(id)))
  if (!codes.length) throw new Refusal('请选择核销码')
  if (order.onItsWay) throw new Refusal('转赠中不可使用')
  if (order.state !== 'toUse' || codes.some(({ state }) => state !== 'free')) throw new Refusal('核销码不能使用了')
  for (const code of codes) Object.assign(code, { state: 'used', used: city.now() })
  followCodes(city, order)
}
