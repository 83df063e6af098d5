import { Refusal } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { roundToCents } from '../city/money.ts'
import { countPieces, type Order, priceOfPieces, refund } from '../city/orders.ts'
import { newId, perCity } from '../city/records.ts'
import { isOrderHandledByUser } from '../city/staff.ts'
import { calculateCancelFee } from '../hotel/stay.ts'
import { getCodes, type RedemptionCode, updateStateFromCodes } from './codes.ts'
import { scheduleShipping } from './parcels.ts'

/** A refund, or the request for one. */
export interface ReturnRequest {
  id: number
  /** The store gives the money back without a request from the buyer. */
  unasked?: true
  order: number
  /** Ids of the returned codes, if the order has codes. */
  codes: number[]
  pieces: number
  /** The refund, after the cancellation fee. */
  money: number
  state: 'asked' | 'done' | 'refused' | 'withdrawn'
  /** The buyer has withdrawn the request, and the store hasn't seen that yet. */
  unread?: boolean
  /** The order's state before the request. */
  before: Order['state']
  pictures: string[]
  journal: { title: string; detail: string; time: string; thumbs?: string[]; content?: string }[]
}

export const returnRequests = perCity((): ReturnRequest[] => [])

/** The store with this id refuses each first request, and asks for better pictures. */
const strict = 22

interface ReturnFields extends Pick<ReturnRequest, 'unasked'> {
  codes?: string[]
  reason: string
  detail: string
  pictures?: string[]
  /** Id of the refused request that this one replaces. */
  again?: string
}

export const getReturnEligibility = (city: City, order: Order) => ({
  codes: getCodes(city, order).filter(({ state }) => state === 'free'),
  possible:
    !order.waits &&
    !order.awaitsClaim &&
    !order.holder &&
    (order.state === 'toUse' ||
      order.state === 'toSend' ||
      (order.handover === 'rider' && order.state === 'toReceive')),
})

/**
 * Returns the refund for these codes, or for the whole order if it has no codes. `feeFor` returns the cancellation fee
 * for a number of pieces. The refund for a code is the difference of two rounded totals, so no cent is lost.
 */
export function getReturnAmount(city: City, order: Order, codes: RedemptionCode[], feeFor = (_pieces: number) => 0) {
  const total = (pieces: number) => priceOfPieces(order, pieces) - feeFor(pieces)
  const all = getCodes(city, order)
  if (!all.length) return roundToCents(total(countPieces(order)))
  const amounts = codes.map((code) => total(all.indexOf(code) + 1) - total(all.indexOf(code)))
  return roundToCents(amounts.reduce((sum, amount) => sum + amount, 0))
}

/** Requests a refund. The store decides automatically after 90 seconds, unless its owner uses the app. */
export function requestReturn(
  city: City,
  order: Order,
  { codes = [], reason, detail, pictures = [], again, unasked }: ReturnFields,
): ReturnRequest {
  const { codes: free, possible } = getReturnEligibility(city, order)
  const chosen = free.filter(({ text }) => codes.includes(text))
  if (!possible || (free.length && !chosen.length)) throw new Refusal('这个订单现在不能申请退款')
  const pieces = chosen.length || countPieces(order)
  const now = city.now()
  const feeFor = (pieces: number) => (unasked ? 0 : calculateCancelFee(order, now, pieces))
  const all = returnRequests(city)
  const refused = all.findIndex((one) => one.state === 'refused' && one.order === order.id && String(one.id) === again)
  const [replaced] = refused < 0 ? [] : all.splice(refused, 1)
  const request: ReturnRequest = {
    id: replaced?.id ?? newId(all),
    unasked,
    order: order.id,
    codes: chosen.map(({ id }) => id),
    pieces,
    money: getReturnAmount(city, order, chosen, feeFor),
    state: 'asked',
    before: order.state,
    pictures,
    journal: [
      {
        title: unasked ? '商家退款' : '提交申请',
        detail: reason,
        time: formatDateTime(now),
        thumbs: pictures,
        content: detail,
      },
      ...(replaced?.journal ?? []),
    ],
  }
  all.push(request)
  for (const code of chosen) code.state = 'asked'
  if (chosen.length) updateStateFromCodes(city, order)
  else order.state = 'refunding'
  if (now > city.founded)
    city.schedule(90_000, () => {
      if (!isOrderHandledByUser(city, order)) decideReturn(city, request, order.store !== strict || Boolean(again))
    })
  return request
}

export function decideReturn(city: City, request: ReturnRequest, yes: boolean) {
  if (request.state !== 'asked') return
  const order = city.order(request.order)
  const time = formatDateTime(city.now())
  if (!yes) {
    dismissReturn(city, request, 'refused')
    request.journal.unshift({
      title: '商家拒绝了申请',
      detail: '照片看不清楚，请换几张光线好一点的，再申请一次。',
      time,
    })
    return
  }
  for (const code of getCodes(city, order)) if (request.codes.includes(code.id)) code.state = 'returned'
  refund(city, order, request.pieces, request.money)
  updateStateFromCodes(city, order)
  request.state = 'done'
  request.journal.unshift({ title: '退款成功', detail: '款项已经原路退回', time })
}

/** Ends a request without a refund. The order can be used as before. */
export function dismissReturn(city: City, request: ReturnRequest, state: 'refused' | 'withdrawn') {
  if (request.state !== 'asked') throw new Refusal('商家已经处理了这份申请')
  const order = city.order(request.order)
  request.state = state
  request.unread = state === 'withdrawn'
  for (const code of getCodes(city, order)) if (request.codes.includes(code.id)) code.state = 'free'
  if (request.codes.length) updateStateFromCodes(city, order)
  else order.state = request.before
  scheduleShipping(city, order)
}
