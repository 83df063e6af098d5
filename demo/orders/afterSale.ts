import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { cents } from '../city/money.ts'
import { piecesOf, priceOfPieces } from '../city/orders.ts'
import { byId, pageOf } from '../city/records.ts'
import { cancelFee } from '../hotel/stay.ts'
import { asOneLine, knownOrder, ownOrder } from './list.ts'
import { giveBack, type Return, release, returnable, returns } from './returns.ts'

const states = { asked: 1, done: 2, refused: 3, withdrawn: 0 }

function own(ask: Ask): Return {
  const request = byId(returns(ask.city), ask.fields.id, '没有找到这份申请')
  knownOrder(ask, request.order)
  return request
}

function shown(city: City, { id, order: orderid, state, money, pieces }: Return) {
  const order = city.order(orderid)
  const line = asOneLine(order)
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
    afterSale(ask) {
      const order = ownOrder(ask, ask.fields.id)
      const line = asOneLine(order)
      const { codes, possible } = returnable(ask.city, order)
      if (!possible) throw new Refusal('这个订单现在不能申请退款')
      const pieces = codes.length || piecesOf(order)
      const back = (some: number) =>
        cents(priceOfPieces(order, some) - cancelFee(order, ask.city.now(), some)).toFixed(2)
      return {
        goodLogo: line.picture,
        goodName: order.subject,
        optionName: line.option,
        num: pieces,
        allprice: back(pieces),
        type: [1],
        usestatus: codes.length ? '1' : '2',
        checkcodes: codes.map(({ text }) => ({ checkcode: text, orderprice: back(1) })),
        surplusnum: pieces,
      }
    },

    afterSaleApply(ask) {
      const { id, checkcodes, reason, detail, thumbs, afterid } = ask.fields
      const order = ownOrder(ask, id)
      const codes = checkcodes.split(',')
      const free = returnable(ask.city, order).codes.map(({ text }) => text)
      // The store may have been quicker, and less than what was asked for is no success.
      const gone = free.length && codes.find((code) => !free.includes(code))
      if (gone) throw new Refusal(`核销码 ${gone} 不能退款了，请重新选择`)
      giveBack(ask.city, order, {
        codes,
        reason,
        detail,
        pictures: thumbs ? thumbs.split(',') : [],
        again: afterid,
      })
    },

    saleAfterList(ask) {
      const { city, fields } = ask
      const { mid } = signedIn(ask)
      const requests = returns(city)
        .filter((one) => city.order(one.order).buyer === mid && one.state !== 'withdrawn')
        .filter((one) => fields.status === '0' || String(states[one.state]) === fields.status)
        .reverse()
      const { rows, pages } = pageOf(requests, fields.pindex)
      return { list: rows.map((one) => shown(city, one)), total: pages }
    },

    saleAfterDetail(ask) {
      const request = own(ask)
      return {
        ...shown(ask.city, request),
        type: 1,
        refundmoney: request.money.toFixed(2),
        journal: request.journal,
        thumbs: [],
        hiderevoke: 0,
      }
    },

    revokeSaleAfter: (ask) => release(ask.city, own(ask), 'withdrawn'),
  },
} satisfies Actions
