import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import { holderOf } from '../city/orders.ts'
import { worksAt } from '../merchant/staff.ts'
import { profileOf } from '../stores/profiles.ts'
import { codeSaying, codesFor, useCodes } from './codes.ts'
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

/** What can be used of an order by the people of its store, who know one of its codes, or by whoever has it. */
function usable(ask: Ask, id: string) {
  const { city } = ask
  const { mid } = signedIn(ask)
  const known = codeSaying(city, id)
  const order = known?.order ?? city.order(id)
  const atStore = order.store !== undefined && worksAt(city, city.store(order.store), mid, 'verify')
  if (!known || !atStore) ownOrder(ask, order.id)
  const codes = codesFor(city, order, known?.code.of ?? holderOf(order)).filter(({ state }) => state === 'free')
  return { order, codes, atStore }
}

export default {
  pay: {
    selfUse(ask) {
      const { order, codes, atStore } = usable(ask, ask.fields.id)
      const [line] = order.lines
      return {
        goodsLogo: line.picture,
        goodsName: line.name,
        optionName: line.option,
        // What is passed on has new ones, so nobody uses it from a page that was open before.
        checkcodes: codes.map(({ text }) => ({ id: text, checkcode: text, status: 1 })),
        useStatua: Number(!atStore),
      }
    },

    useCheckcode(ask) {
      if (!ask.fields.ids) throw new Refusal('请选择核销码')
      const chosen = ask.fields.ids.split(',')
      const { order, codes, atStore } = usable(ask, chosen[0])
      if (!atStore && ask.fields.verkey !== profileOf(ask.city, order.store).form.verkey) {
        throw new Refusal('核销密码不正确，请店员输入（青澜的店大多用电话末四位）')
      }
      const ids = codes.filter(({ text }) => chosen.includes(text)).map(({ id }) => String(id))
      if (ids.length < chosen.length) throw new Refusal('核销码不能使用了')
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
