import { Refusal } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { cents } from '../city/money.ts'
import { type Order, piecesOf, priceOfPieces, refund } from '../city/orders.ts'
import { newId, records } from '../city/records.ts'
import { cancelFee } from '../hotel/stay.ts'
import { isServed } from '../merchant/staff.ts'
import { codesOf, followCodes } from './codes.ts'
import { sendSoon } from './parcels.ts'

/** Money goes back to a buyer, or shall. */
export interface Return {
  id: number
  /** The buyer hasn't asked for it: the store gives it back by itself. */
  unasked?: true
  order: number
  /** The codes that are given back, of an order that has some. */
  codes: number[]
  pieces: number
  money: number
  /** What the store keeps by its terms. */
  kept: number
  state: 'asked' | 'done' | 'refused' | 'withdrawn'
  /** It was withdrawn, and the store hasn't read of it yet. */
  unread?: boolean
  /** Where the order stood before. */
  before: Order['state']
  pictures: string[]
  journal: { title: string; detail: string; time: string; thumbs?: string[]; content?: string }[]
}

export const returns = records((): Return[] => [])

/** This store wants to see better pictures first. */
const strict = 22

export interface Wish extends Pick<Return, 'unasked'> {
  codes?: string[]
  reason: string
  detail: string
  pictures?: string[]
  /** The request that was refused before: this one takes its place. */
  again?: string
}

export const returnable = (city: City, order: Order) => ({
  codes: codesOf(city, order).filter(({ state }) => state === 'free'),
  possible:
    !order.waits &&
    !order.onItsWay &&
    !order.holder &&
    (order.state === 'toUse' ||
      order.state === 'toSend' ||
      (order.handover === 'rider' && order.state === 'toReceive')),
})

/** What so many pieces cost that haven't been given back. */
export function worth(order: Order, pieces: number) {
  const before = order.returned?.pieces ?? 0
  return cents(priceOfPieces(order, before + pieces) - priceOfPieces(order, before))
}

/** Asks the store for the money; unless somebody looks after it, it answers by itself after a minute and a half. */
export function giveBack(
  city: City,
  order: Order,
  { codes = [], reason, detail, pictures = [], again, unasked }: Wish,
): Return {
  const { codes: free, possible } = returnable(city, order)
  const chosen = free.filter(({ text }) => codes.includes(text))
  if (!possible || (free.length && !chosen.length)) throw new Refusal('这个订单现在不能申请退款')
  const pieces = chosen.length || piecesOf(order)
  const now = city.now()
  const kept = unasked ? 0 : cancelFee(order, now, pieces)
  const all = returns(city)
  const refused = all.findIndex((one) => one.state === 'refused' && one.order === order.id && String(one.id) === again)
  const [replaced] = refused < 0 ? [] : all.splice(refused, 1)
  const request: Return = {
    id: replaced?.id ?? newId(all),
    unasked,
    order: order.id,
    codes: chosen.map(({ id }) => id),
    pieces,
    money: cents(worth(order, pieces) - kept),
    kept,
    state: 'asked',
    before: order.state,
    pictures,
    journal: [
      {
        title: unasked ? '商家退款' : '提交申请',
        detail: reason,
        time: minuteText(now),
        thumbs: pictures,
        content: detail,
      },
      ...(replaced?.journal ?? []),
    ],
  }
  all.push(request)
  for (const code of chosen) code.state = 'asked'
  if (chosen.length) followCodes(city, order)
  else order.state = 'refunding'
  if (now > city.founded)
    city.later(90_000, () => {
      if (!isServed(city, order)) decide(city, request, order.store !== strict || Boolean(again))
    })
  return request
}

/** The store says yes or no. */
export function decide(city: City, request: Return, yes: boolean) {
  if (request.state !== 'asked') return
  const order = city.order(request.order)
  const time = minuteText(city.now())
  if (!yes) {
    release(city, request, 'refused')
    request.journal.unshift({
      title: '商家拒绝了申请',
      detail: '照片看不清楚，请换几张光线好一点的，再申请一次。',
      time,
    })
    return
  }
  for (const code of codesOf(city, order)) if (request.codes.includes(code.id)) code.state = 'returned'
  refund(city, order, request.pieces, request.kept)
  followCodes(city, order)
  request.state = 'done'
  request.journal.unshift({ title: '退款成功', detail: '款项已经原路退回', time })
}

/** Nothing is given back: the order can be used as before. */
export function release(city: City, request: Return, state: 'refused' | 'withdrawn') {
  if (request.state !== 'asked') throw new Refusal('商家已经处理了这份申请')
  const order = city.order(request.order)
  request.state = state
  request.unread = state === 'withdrawn'
  for (const code of codesOf(city, order)) if (request.codes.includes(code.id)) code.state = 'free'
  if (request.codes.length) followCodes(city, order)
  else order.state = request.before
  sendSoon(city, order)
}
