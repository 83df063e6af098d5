import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import type { Id } from '../city/records.ts'
import { worksAt } from '../merchant/staff.ts'
import { profileOf } from '../stores/profiles.ts'
import { codesOf, useCodes } from './codes.ts'
import { asOneLine, ownOrder } from './list.ts'
import { review } from './reviews.ts'

/** The goods of an order, for whoever says what they were like. */
function reviewed(ask: Ask) {
  const order = ownOrder(ask, ask.fields.order_id ?? ask.fields.orderid)
  const line = asOneLine(order)
  const oldPrice = order.lines.length === 1 && line.goods ? ask.city.goods(line.goods).oldPrice : 0
  return {
    thumb: line.picture,
    goodsname: order.subject,
    price: line.price.toFixed(2),
    oldprice: oldPrice ? oldPrice.toFixed(2) : '',
  }
}

/** An order whose codes may be used: by its buyer, or by the people of its store, who have scanned one. */
function usable(ask: Ask, id: Id) {
  const order = ask.city.order(id)
  const { mid } = signedIn(ask)
  const atStore = order.store !== undefined && worksAt(ask.city, ask.city.store(order.store), mid, 'verify')
  return { order: atStore ? order : ownOrder(ask, id), atStore }
}

export default {
  pay: {
    selfUse(ask) {
      const { order, atStore } = usable(ask, ask.fields.id)
      const [line] = order.lines
      return {
        goodsLogo: line.picture,
        goodsName: line.name,
        optionName: line.option,
        checkcodes: codesOf(ask.city, order)
          .filter(({ state }) => state === 'free')
          .map(({ id, text }) => ({ id, checkcode: text, status: 1 })),
        useStatua: Number(!atStore),
      }
    },

    useCheckcode(ask) {
      if (!ask.fields.ids) throw new Refusal('请选择核销码')
      const ids = ask.fields.ids.split(',')
      const { order, atStore } = usable(ask, Math.floor(Number(ids[0]) / 100))
      if (!atStore && ask.fields.verkey !== profileOf(ask.city, order.store).form.verkey) {
        throw new Refusal('核销密码不正确，请店员输入（青澜的店大多用电话末四位）')
      }
      useCodes(ask.city, order, ids, signedIn(ask).mid, atStore ? 2 : 4)
    },

    orderComment(ask) {
      const { id, star, text, pic } = ask.fields
      const order = ownOrder(ask, id)
      if (order.state !== 'toReview') throw new Refusal('这个订单现在不能评价')
      if (!(Number(star) >= 1 && Number(star) <= 5)) throw new Refusal('请先点亮星星')
      review(ask.city, order, { stars: Number(star), text, pictures: pic ? pic.split(',') : [] })
    },
  },

  order: { commentPage: reviewed },
  goods: { getPayOnlieOrder: reviewed },
} satisfies Actions
