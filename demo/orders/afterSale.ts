/*
 * Serves the buyer's side of refunds: the form for an order, the request itself, and the list,
 * details and withdrawal of requests. afterSale shows what can be returned and for how much;
 * afterSaleApply compares the chosen codes with the current ones before it calls requestReturn.
 * The other handlers work on the shared records of returnRequests, and those for a single request
 * fetch it through `own`.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { countPieces } from '../city/orders.ts'
import { splitList } from '../city/parseFields.ts'
import { getById, paginate } from '../city/records.ts'
import { calculateCancelFee } from '../hotel/stay.ts'
import { mergeLines, requireOwnOrder, requireReadableOrder } from './list.ts'
import {
  dismissReturn,
  getReturnAmount,
  getReturnEligibility,
  type ReturnRequest,
  requestReturn,
  returnRequests,
} from './returns.ts'

/**
 * Used in both directions: `shown` sends these numbers to the app, and saleAfterList compares them
 * with the status asked for.
 */
const states = { asked: 1, done: 2, refused: 3, withdrawn: 0 }

function own(context: ActionContext): ReturnRequest {
  const request = getById(returnRequests(context.city), context.fields.id, '没有找到这份申请')
  // The request is found by its own id, but access is decided by the order it belongs to.
  requireReadableOrder(context, request.order)
  return request
}

function shown(city: City, { id, order: orderid, state, money, pieces }: ReturnRequest) {
  const order = city.order(orderid)
  const line = mergeLines(order)
  return {
    id,
    plugin: order.plugin,
    orderid,
    orderno: order.number,
    status: states[state],
    goodsthumb: line.picture,
    goodsname: order.subject,
    optionname: line.option,
    price: money.toFixed(2),
    num: pieces,
  }
}

export default {
  pay: {
    afterSale(context) {
      const { city } = context
      const order = requireOwnOrder(context, context.fields.id)
      const line = mergeLines(order)
      const { codes, possible } = getReturnEligibility(city, order)
      if (!possible) throw new Refusal('这个订单现在不能申请退款')
      // Without codes there is nothing to choose from, so all pieces of the order count.
      const pieces = codes.length || countPieces(order)
      // Prices all codes together as well as each one alone, with the cancel fee as of now.
      const refundFor = (some: typeof codes) =>
        getReturnAmount(city, order, some, (pieces) => calculateCancelFee(order, city.now(), pieces)).toFixed(2)
      return {
        goodLogo: line.picture,
        goodName: order.subject,
        optionName: line.option,
        num: pieces,
        allprice: refundFor(codes),
        type: [1],
        usestatus: codes.length ? '1' : '2',
        checkcodes: codes.map((code) => ({ checkcode: code.text, orderprice: refundFor([code]) })),
        surplusnum: pieces,
      }
    },

    afterSaleApply(context) {
      const { id, checkcodes, reason, detail, thumbs, afterid } = context.fields
      const order = requireOwnOrder(context, id)
      // An empty text splits into [''], not into an empty list. The check below lets that pass,
      // because the '' it finds is falsy.
      const codes = checkcodes.split(',')
      const free = getReturnEligibility(context.city, order).codes.map(({ text }) => text)
      // The store may have redeemed a code meanwhile. Then the request is refused, because the refund would be smaller
      // than the buyer expects.
      const gone = free.length && codes.find((code) => !free.includes(code))
      // With codes A and B chosen and only A still free, `gone` is B.
      if (gone) throw new Refusal(`核销码 ${gone} 不能退款了，请重新选择`)
      requestReturn(context.city, order, {
        codes,
        reason,
        detail,
        pictures: splitList(thumbs),
        again: afterid,
      })
    },

    saleAfterList(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // The filters make a new array, so reversing it leaves the order of the shared records
      // alone.
      const requests = returnRequests(city)
        .filter((one) => city.order(one.order).buyer === mid && one.state !== 'withdrawn')
        .filter((one) => fields.status === '0' || String(states[one.state]) === fields.status)
        .reverse()
      const { rows, pages } = paginate(requests, fields.pindex)
      return { list: rows.map((one) => shown(city, one)), total: pages }
    },

    saleAfterDetail(context) {
      const request = own(context)
      return {
        ...shown(context.city, request),
        type: 1,
        refundmoney: request.money.toFixed(2),
        journal: request.journal,
        thumbs: [],
        hiderevoke: 0,
      }
    },

    // Requests in the state 'withdrawn' no longer appear in saleAfterList.
    revokeSaleAfter: (context) => dismissReturn(context.city, own(context), 'withdrawn'),
  },
} satisfies Actions
