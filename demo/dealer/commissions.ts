import { hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { credit, roundToCents } from '../city/money.ts'
import { hasGoods, type Order, onOrderPaid } from '../city/orders.ts'
import { perCity } from '../city/records.ts'
import { getStoreProfile } from '../stores/profiles.ts'
import { type Dealer, dealers, findDealer, findInviter } from './dealers.ts'
import { getDealerLevel } from './levels.ts'

/** Why somebody gets a part of what an order has cost: their customer has bought, one of their group, anybody, or at their merchant's. */
const reasons = { own: '推荐下单', group: '团队分红', holder: '股东分红', merchant: '商户提成' }
export type CommissionReason = keyof typeof reasons

export interface Commission {
  order: Order
  dealer: Dealer
  reason: CommissionReason
  /** In per cent. */
  rate: number
  /** What has reached the dealer's account. */
  settled: number
  /** When it did. */
  time?: number
}
/** The newest first. */
export const commissions = perCity((): Commission[] => [])
export const getCommissions = (city: City, dealer: Dealer, ...wanted: CommissionReason[]) =>
  commissions(city).filter((one) => one.dealer === dealer && wanted.includes(one.reason))

/** Who holds a part of the platform, and gets one of what nobody of theirs has bought. */
export const shareholders = [1001]
const holderRate = 0.5
export const merchantRate = 2

/** The salesman through whose code a store has come. */
const salesmanOf = (city: City, store: number) => Number(getStoreProfile(city, store).form.sale_id) || undefined

/** 1 unsettled, 2 settled, 3 gone with the order. */
export function getCommissionState({ order: { state } }: Commission) {
  if (state === 'refunded' || state === 'cancelled') return 3
  return state === 'toReview' || state === 'done' ? 2 : 1
}
/** What a share is worth; pieces that were given back earn nothing. */
export const getCommissionAmount = ({ order, rate }: Commission) =>
  roundToCents(((order.price - (order.returned?.money ?? 0)) * rate) / 100)

onOrderPaid('any', (order, city) => {
  const give = (mid: number | undefined, reason: CommissionReason, rate: (dealer: Dealer) => number) => {
    const dealer = findDealer(city, mid)
    // A membership that has ended earns nothing.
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

/** Brings to the accounts what has been used or received since, and takes back what was refunded. */
export function settleCommissions(city: City) {
  for (const share of commissions(city)) {
    const due = getCommissionState(share) === 2 ? getCommissionAmount(share) : 0
    const text = `${reasons[share.reason]}${due < share.settled ? '退回' : ''}：${share.order.subject}`
    if (due === share.settled) continue
    credit(share.dealer, due - share.settled, text, city.now(), 'balance', { order: share.order.id })
    Object.assign(share, { settled: due, time: due ? city.now() : undefined })
  }
}

/** When today, this week and this month began, on the city's clock. */
export function getPeriodStarts(now: number) {
  const zone = 8 * hour
  const days = Math.floor((now + zone) / (24 * hour))
  const startOf = (ago: number) => (days - ago) * 24 * hour - zone
  const dayOfMonth = new Date(now + zone).getUTCDate()
  return { day: startOf(0), week: startOf((days + 3) % 7), month: startOf(dayOfMonth - 1), all: 0 }
}

/** What was earned from a moment on, refunds taken off; withdrawals don't count. */
export const earnedSince = ({ records }: Dealer, start: number) =>
  roundToCents(records.reduce((sum, { amount, order, time }) => sum + (order && time >= start ? amount : 0), 0))

export const getEarningsRanking = (city: City, start: number) =>
  dealers(city)
    .map((dealer) => ({ dealer, earned: earnedSince(dealer, start) }))
    .filter(({ earned }) => earned > 0)
    .sort((one, other) => other.earned - one.earned)
