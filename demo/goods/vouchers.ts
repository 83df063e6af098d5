import { type Actions, Refusal, signedIn } from '../city/actions.ts'
import { holderOf, type Order } from '../city/orders.ts'
import { pageOf } from '../city/records.ts'
import { codePicture, codesOf, usePage } from '../orders/codes.ts'
import { knownOrder } from '../orders/list.ts'
import { shownVoucher } from '../orders/vouchers.ts'
import { receivedFrom } from './gifts.ts'

/** The tabs of the list, by their number. */
const tabs: Record<string, Order['state'][]> = { 1: ['toUse'], 2: ['toReview', 'done'], 3: ['expired'] }

export default {
  member: {
    memberCoupon(ask) {
      const { city, fields } = ask
      const member = signedIn(ask)
      const own = city.orders
        .filter((order) => order.plugin === 'coupon' && order.paid && holderOf(order) === member.mid)
        .filter(({ state }) => tabs[fields.status]?.includes(state))
        .reverse()
      const { rows, pages } = pageOf(own, fields.page)
      return {
        list: rows.map((order) => ({
          ...shownVoucher(city, order),
          status: order.onItsWay ? '6' : fields.status,
          transferstatus: Number(order.state === 'toUse'),
          ...receivedFrom(city, 'voucher', order.id, member.mid),
        })),
        pagetotal: pages,
        allnum: own.length,
        transfer: 1,
      }
    },
  },

  tvcoupon: {
    detail(ask) {
      const { city, fields, address } = ask
      const order = knownOrder(ask, fields.order_id)
      if (order.plugin !== 'coupon') throw new Refusal('没有找到这张卡券')
      order.seen = true
      const isGiven = holderOf(order) !== signedIn(ask).mid
      const { storelogo: logo, storename, title, endtime, sub_title } = shownVoucher(city, order)
      const codes = order.onItsWay || isGiven ? [] : codesOf(city, order).filter(({ state }) => state === 'free')
      const code_list = codes.map(({ text }) => text)
      return {
        logo,
        storename,
        title,
        endtime,
        sub_title: isGiven ? '已转赠给好友' : sub_title,
        url: code_list.length ? codePicture(address, usePage(order, codes[0])) : '',
        code_list,
        is_pwd: Number(code_list.length > 0),
        description: city.goods(order.lines[0].goods).detail,
      }
    },
  },
} satisfies Actions
