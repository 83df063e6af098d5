import { day, formatDate, hour, startOfDay } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { credit, roundToCents } from '../city/money.ts'
import { hasGoods, type Order, onOrderPaid } from '../city/orders.ts'
import { perCity } from '../city/records.ts'
import { getStoreProfile } from '../stores/profiles.ts'
import { type Dealer, dealers, findDealer, findInviter } from './dealers.ts'
import { getDealerLevel } from './levels.ts'

/**
 * Kinds of commission: for a customer's order, for an order of a customer's customer, for any order (shareholders), and
 * for an order at a referred store.
 */
const reasons = { own: '推荐下单', group: '团队分红', holder: '股东分红', merchant: '商户提成' }
export type CommissionReason = keyof typeof reasons

export interface Commission {
  order: Order
  dealer: Dealer
  reason: CommissionReason
  /** In per cent. */
  rate: number
  /** Amount already credited to the dealer. */
  settled: number
  /** When the amount was credited. */
  time?: number
}
/** Newest first. */
export const commissions = perCity((): Commission[] => [])
export const getCommissions = (city: City, dealer: Dealer, ...wanted: CommissionReason[]) =>
  commissions(city).filter((one) => one.dealer === dealer && wanted.includes(one.reason))

/**
 * Members who own a share of the platform. They earn commission on every order that isn't from their own customers or
 * group.
 */
export const shareholders = [1001]
const holderRate = 0.5
export const merchantRate = 2

/** The dealer whose invitation code was used to register the store. */
const salesmanOf = (city: City, store: number) => Number(getStoreProfile(city, store).form.sale_id) || undefined

/** 1: unsettled, 2: settled, 3: the order was refunded or cancelled. */
export function getCommissionState({ order: { state } }: Commission) {
  if (state === 'refunded' || state === 'cancelled') return 3
  return state === 'toReview' || state === 'done' ? 2 : 1
}
/** Returned items earn no commission. */
export const getCommissionAmount = ({ order, rate }: Commission) =>
  roundToCents(((order.price - (order.returned?.money ?? 0)) * rate) / 100)

onOrderPaid('any', (order, city) => {
  const give = (mid: number | undefined, reason: CommissionReason, rate: (dealer: Dealer) => number) => {
    const dealer = findDealer(city, mid)
    // Dealers whose membership card has expired earn nothing.
    if (!dealer || mid === order.buyer || Number(city.member(mid).card?.ends) < city.now()) return
    commissions(city).unshift({ order, dealer, reason, rate: rate(dealer), settled: 0 })
  }
  if (order.store && order.price) give(salesmanOf(city, order.store), 'merchant', () => merchantRate)
  if (hasGoods(order) && order.price) {
    const inviter = findInviter(city, order.buyer)
    const further = findInviter(city, inviter)
    give(inviter, 'own', (dealer) => getDealerLevel(city, dealer).rate)
    give(further, 'group', (dealer) => getDealerLevel(city, dealer).groupRate)
    for (const mid of shareholders) if (mid !== inviter && mid !== further) give(mid, 'holder', () => holderRate)
  }
  city.schedule(hour, () => settleCommissions(city))
})

/** Credits the commission for completed orders, and takes back the commission for refunded ones. */
export function settleCommissions(city: City) {
  for (const share of commissions(city)) {
    const due = getCommissionState(share) === 2 ? getCommissionAmount(share) : 0
    const text = `${reasons[share.reason]}${due < share.settled ? '退回' : ''}：${share.order.subject}`
    if (due === share.settled) continue
    credit(share.dealer, due - share.settled, text, city.now(), 'balance', { order: share.order.id })
    Object.assign(share, { settled: due, time: due ? city.now() : undefined })
  }
}

/** Returns when today, this week and this month began, in the city's time zone. */
export function getPeriodStarts(now: number) {
  const today = startOfDay(now)
  const date = new Date(formatDate(now))
  const weekday = (date.getUTCDay() + 6) % 7
  return { day: today, week: today - weekday * day, month: today - (date.getUTCDate() - 1) * day, all: 0 }
}

/** Returns the commission earned since `start`, less refunds. Withdrawals don't count. */
export const earnedSince = ({ records }: Dealer, start: number) =>
  roundToCents(records.reduce((sum, { amount, order, time }) => sum + (order && time >= start ? amount : 0), 0))

export const getEarningsRanking = (city: City, start: number) =>
  dealers(city)
    .map((dealer) => ({ dealer, earned: earnedSince(dealer, start) }))
    .filter(({ earned }) => earned > 0)
    .sort((one, other) => other.earned - one.earned)
