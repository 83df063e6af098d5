import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { getOrderHolder } from '../city/orders.ts'
import { splitList } from '../city/parseFields.ts'
import { worksAt } from '../city/staff.ts'
import { getStoreProfile } from '../stores/profiles.ts'
import { findCode, getMemberCodes, redeemCodes } from './codes.ts'
import { mergeLines, requireOwnOrder } from './list.ts'
import { addReview } from './reviews.ts'

/** The goods of an order, for the review form. */
function reviewed(context: ActionContext) {
  const order = requireOwnOrder(context, context.fields.order_id ?? context.fields.orderid)
  const line = mergeLines(order)
  const oldPrice = order.lines.length === 1 && line.goods ? context.city.goods(line.goods).oldPrice : 0
  return {
    thumb: line.picture,
    goodsname: order.subject,
    price: line.price.toFixed(2),
    oldprice: oldPrice ? oldPrice.toFixed(2) : '',
  }
}

/**
 * Returns the unused codes of an order. The owner of the order can redeem them, and so can a clerk of the store who
 * knows one of them.
 */
function usable(context: ActionContext, id: string) {
  const { city } = context
  const { mid } = requireMember(context)
  const known = findCode(city, id)
  const order = known?.order ?? city.order(id)
  const atStore = order.store !== undefined && worksAt(city, city.store(order.store), mid, 'verify')
  if (!known || !atStore) requireOwnOrder(context, order.id)
  const codes = getMemberCodes(city, order, known?.code.of ?? getOrderHolder(order)).filter(
    ({ state }) => state === 'free',
  )
  return { order, codes, atStore }
}

export default {
  pay: {
    selfUse(context) {
      const { order, codes, atStore } = usable(context, context.fields.id)
      const [line] = order.lines
      return {
        goodsLogo: line.picture,
        goodsName: line.name,
        optionName: line.option,
        // The text serves as the id. It changes when an order is given away, so a page that was already open can't
        // redeem the code.
        checkcodes: codes.map(({ text }) => ({ id: text, checkcode: text, status: 1 })),
        useStatua: Number(!atStore),
      }
    },

    useCheckcode(context) {
      if (!context.fields.ids) throw new Refusal('请选择核销码')
      const chosen = context.fields.ids.split(',')
      const { order, codes, atStore } = usable(context, chosen[0])
      if (!atStore && context.fields.verkey !== getStoreProfile(context.city, order.store).form.verkey) {
        throw new Refusal('核销密码不正确，请店员输入（青澜的店大多用电话末四位）')
      }
      const ids = codes.filter(({ text }) => chosen.includes(text)).map(({ id }) => String(id))
      if (ids.length < chosen.length) throw new Refusal('核销码不能使用了')
      redeemCodes(context.city, order, ids, requireMember(context).mid, atStore ? 2 : 4)
    },

    orderComment(context) {
      const { id, star, text, pic } = context.fields
      const order = requireOwnOrder(context, id)
      if (order.state !== 'toReview') throw new Refusal('这个订单现在不能评价')
      if (!(Number(star) >= 1 && Number(star) <= 5)) throw new Refusal('请先点亮星星')
      addReview(context.city, order, { stars: Number(star), text, pictures: splitList(pic) })
    },
  },

  order: { commentPage: reviewed },
  goods: { getPayOnlieOrder: reviewed },
} satisfies Actions
