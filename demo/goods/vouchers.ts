/*
 * Shows members their coupon vouchers, as a list with tabs and as a detail page with redemption
 * codes. Both start from orders whose plugin is `coupon` and take the common fields from
 * `serializeVoucher`. Who holds an order matters throughout, since a voucher can be passed to
 * somebody else: the list keeps what the member holds now, and the detail page hides the codes
 * from anyone who isn't the holder.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { getOrderHolder, type Order } from '../city/orders.ts'
import { paginate } from '../city/records.ts'
import { codePictureUrl, getCodes, redemptionPageUrl } from '../orders/codes.ts'
import { requireReadableOrder } from '../orders/list.ts'
import { serializeVoucher } from '../orders/vouchers.ts'
import { getSenderInfo } from './gifts.ts'

/** Order states that each tab of the list shows. */
const tabs: Record<string, Order['state'][]> = { 1: ['toUse'], 2: ['toReview', 'done'], 3: ['expired'] }

export default {
  member: {
    memberCoupon(context) {
      const { city, fields } = context
      const member = requireMember(context)
      // A status without an entry in `tabs` matches no state and gives an empty list.
      const own = city.orders
        .filter((order) => order.plugin === 'coupon' && order.paid && getOrderHolder(order) === member.mid)
        .filter(({ state }) => tabs[fields.status]?.includes(state))
        .reverse()
      const { rows, pages } = paginate(own, fields.page)
      // `allnum` counts the vouchers of the chosen tab over all its pages. Status '6' replaces the
      // tab's number while a voucher waits to be claimed.
      return {
        list: rows.map((order) => ({
          ...serializeVoucher(city, order),
          status: order.awaitsClaim ? '6' : fields.status,
          transferstatus: Number(order.state === 'toUse'),
          ...getSenderInfo(city, 'voucher', order.id, member.mid),
        })),
        pagetotal: pages,
        allnum: own.length,
        transfer: 1,
      }
    },
  },

  tvcoupon: {
    detail(context) {
      const { city, fields, serverUrl } = context
      const order = requireReadableOrder(context, fields.order_id)
      if (order.plugin !== 'coupon') throw new Refusal('没有找到这张卡券')
      order.seen = true
      // `requireReadableOrder` can let through a member who isn't the holder, so the holder is
      // compared again here.
      const isGiven = getOrderHolder(order) !== requireMember(context).mid
      const { storelogo: logo, storename, title, endtime, sub_title } = serializeVoucher(city, order)
      // A voucher that is given away or awaits a claim yields no codes, and codes that are no
      // longer free are left out. With an empty list, `url` becomes '' and `is_pwd` 0; otherwise
      // the picture shows the first free code.
      const codes = order.awaitsClaim || isGiven ? [] : getCodes(city, order).filter(({ state }) => state === 'free')
      const code_list = codes.map(({ text }) => text)
      return {
        logo,
        storename,
        title,
        endtime,
        sub_title: isGiven ? '已转赠给好友' : sub_title,
        url: code_list.length ? codePictureUrl(serverUrl, redemptionPageUrl(order, codes[0])) : '',
        code_list,
        is_pwd: Number(code_list.length > 0),
        description: city.goods(order.lines[0].goods).detail,
      }
    },
  },
} satisfies Actions
