import { getActivityTimes } from '../activities/meeting.ts'
import { Refusal } from '../city/actions.ts'
import { day, toTimestamp } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Order } from '../city/orders.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { perCity } from '../city/records.ts'

/** The code for redeeming one piece at the store. */
export interface RedemptionCode {
  id: number
  text: string
  /** "asked": the buyer has requested a refund, and the store hasn't decided yet. */
  state: 'free' | 'used' | 'asked' | 'returned'
  /** The member to whom the code was given. If it is missing, the code belongs to the buyer. */
  of?: number
  /** When the code was redeemed, by whom, and how. */
  used?: number
  by?: number
  way?: UsedBy
}
/** 1: typed in at the store, 2: scanned at the store, 4: redeemed by the buyer with the store's password. */
type UsedBy = 1 | 2 | 4

const kept = perCity(() => new Map<number, RedemptionCode[]>())

/** Returns an order's codes, one for each piece. There are none if nothing is redeemed at a store, or for takeout. */
export function getCodes(city: City, order: Order): RedemptionCode[] {
  if (order.handover !== 'store' || order.plugin === 'citydelivery' || !order.paid || order.waits) return []
  const before = kept(city).get(order.id)
  if (before) return before
  const { paid, store, buyer } = order
  // An old order may have been used before its codes were created. Then they were redeemed at the counter, a day after
  // the payment.
  const past = {
    used: Math.min(paid.time + day, city.now()),
    by: store ? city.store(store).owner : buyer,
    way: 1 as const,
  }
  const state = { toUse: 'free', expired: 'free', refunding: 'asked', refunded: 'returned' } as const
  const now = (state[order.state as keyof typeof state] ?? 'used') as RedemptionCode['state']
  const codes: RedemptionCode[] = Array.from({ length: order.lines[0].num }, (_, at) => ({
    id: order.id * 100 + at,
    text: textFor(order.id * 100 + at),
    state: now,
    ...(now === 'used' && past),
  }))
  kept(city).set(order.id, codes)
  return codes
}

const textFor = (number: number) => String(100_000_000_000 + ((number * 7_368_787) % 900_000_000_000))

export const getMemberCodes = (city: City, order: Order, mid: number) =>
  getCodes(city, order).filter(({ of = order.buyer }) => of === mid)

/**
 * Gives the unused part of an order to another member. The codes get new texts, so the old ones can't be used any more.
 */
export function transferOrder(city: City, order: Order, mid: number) {
  order.holder = mid
  for (const code of getCodes(city, order)) {
    if (code.state === 'free') Object.assign(code, { of: mid, text: textFor(Number(code.text) % 1_000_003) })
  }
}

export function updateStateFromCodes(city: City, order: Order) {
  const states = getCodes(city, order).map(({ state }) => state)
  if (states.includes('free')) order.state = 'toUse'
  else if (states.includes('asked')) order.state = 'refunding'
  else if (states.includes('used')) order.state = 'toReview'
}

/**
 * Returns when an order expires: two months after the payment, unless the merchant has set another time. A stay or an
 * activity expires when it ends, a ticket at the end of its day.
 */
export function getExpiry(city: City, { lines: [{ goods }], placed, paid, stay, visitDay }: Order) {
  if (stay) return stay.end
  if (visitDay) return toTimestamp(visitDay) + day
  const bought = goods ? city.goods(goods) : undefined
  if (bought?.kind === 'activity') return getActivityTimes(bought).activeendtime
  const { cutoffstatus, cutofftime, cutoffday } = bought?.form ?? {}
  const days = (cutoffstatus === '1' && Number(cutoffday)) || 60
  return (cutoffstatus !== '1' && Number(cutofftime)) || (paid?.time ?? placed) + days * day
}

/** Refuses the payment if the order has expired. */
export const createExpiryCheck = (city: City) => (order: Order) => {
  if (getExpiry(city, order) <= city.now()) throw new Refusal('这个时间已经过了，请重新选择')
}

/** Redeems codes by their ids. `by` is the member who does it: the buyer or a clerk. */
export function redeemCodes(city: City, order: Order, ids: string[], by: number, way: UsedBy) {
  const codes = getCodes(city, order).filter(({ id }) => ids.includes(String(id)))
  if (!codes.length) throw new Refusal('请选择核销码')
  if (order.awaitsClaim) throw new Refusal('转赠中不可使用')
  if (order.state !== 'toUse' || codes.some(({ state }) => state !== 'free')) throw new Refusal('核销码不能使用了')
  if (getExpiry(city, order) < city.now()) throw new Refusal('已过使用期限，可以申请退款')
  for (const code of codes) Object.assign(code, { state: 'used', used: city.now(), by, way })
  updateStateFromCodes(city, order)
}

/** Codes of an order that were redeemed together. */
export interface Redemption {
  order: Order
  codes: RedemptionCode[]
  time: number
  by: number
  way: UsedBy
}

/** Newest first. */
export const getRedemptions = (city: City, stores: number[]): Redemption[] =>
  city.orders
    .filter(({ store }) => store !== undefined && stores.includes(store))
    .flatMap((order) => {
      const used = getCodes(city, order).filter(({ state }) => state === 'used')
      return [...new Set(used.map((code) => code.used!))].map((time) => {
        const codes = used.filter((code) => code.used === time)
        return { order, codes, time, by: codes[0].by!, way: codes[0].way! }
      })
    })
    .sort((one, other) => other.time - one.time)

/** Returns a code with its order. */
export const findCode = (city: City, text: string | undefined, orders = city.orders) =>
  orders
    .flatMap((order) => getCodes(city, order).map((code) => ({ order, code })))
    .find(({ code }) => code.text === text)

/** The page that opens when a clerk scans the code's picture. Clerks need no password there. */
export const redemptionPageUrl = ({ plugin }: Order, { text }: RedemptionCode) =>
  `pages/mainPages/orderWrite/orderWrite?id=${text}&plugin=${plugin}`
export const codePictureUrl = (serverUrl: string, page: string) => `${new URL(qrCodeUrl(page), serverUrl)}`
