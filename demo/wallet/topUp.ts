/*
 * Sells phone credit and follows each top-up from order to arrival or refund. The order holds
 * buyer, number and price, while a TopUp kept per city holds the phone data and state; the order
 * id joins them. Payment moves state from 0 to 1, and a task scheduled a minute later settles it
 * as 2 or 3.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import { hasMembershipCard } from '../city/members.ts'
import { credit, roundToCents } from '../city/money.ts'
import { onOrderPaid, placeOrder } from '../city/orders.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { paginate, perCity } from '../city/records.ts'

/** Face values of phone credit in yuan. */
const values = [30, 50, 100, 200, 300, 500]
/** Faster credit costs more, and members with a membership card pay less. */
const priceOf = (money: number, kind: number, member = false) =>
  roundToCents(money * (0.97 + 0.01 * kind - (member ? 0.02 : 0)))

interface TopUp {
  order: number
  mobile: string
  money: number
  kind: number
  /** 0: unpaid, 1: on its way, 2: arrived, 3: refunded. */
  state: number
}
const topUps = perCity((): TopUp[] => [])

onOrderPaid('mobilerecharge', (order, city) => {
  // The assertion holds because createMrechargeOrder stores a TopUp for each order it places under
  // this plugin.
  const topUp = topUps(city).find((one) => one.order === order.id)!
  topUp.state = 1
  // In the demo, top-ups fail for phone numbers that end in 0000.
  const fails = topUp.mobile.endsWith('0000')
  city.schedule(minute, () => {
    topUp.state = fails ? 3 : 2
    // The refund is the price paid, not the face value, and goes to the balance however the order
    // was paid.
    if (fails) credit(city.member(order.buyer), order.price, `充值失败退回：${topUp.mobile}`, city.now())
  })
})

export default {
  mobilerecharge: {
    rechargePageInfo: () => ({
      slowre: 1,
      fastre: '1',
      mostre: 1,
      slowtext: '72 小时内到账，价格最低',
      fasttext: '一小时内到账',
      mosttext: '一分钟内到账',
      pricediv: Object.fromEntries(
        [1, 2, 3].map((kind) => [
          kind,
          values.map((money) => ({ money, prcie: priceOf(money, kind), vipprice: priceOf(money, kind, true) })),
        ]),
      ),
      vipflag: 1,
      advs: [{ thumb: '/pictures/scenes/harbour.png' }],
      qrimg: qrCodeUrl('pages/subPages2/voucherCenter/voucherCenter'),
    }),

    createMrechargeOrder(context) {
      const member = requireMember(context)
      const { mobile, type, money } = context.fields
      const [kind, value] = [Number(type), Number(money)]
      // Missing or non-numeric input becomes 0 or NaN, which neither list contains, so it is
      // refused here too.
      if (!values.includes(value) || ![1, 2, 3].includes(kind)) throw new Refusal('请选择充值金额')
      // The price is worked out again on the server. For 100 yuan, kind 1 costs 98 and kind 3
      // costs 100; a valid membership card makes that 96 and 98.
      const price = priceOf(value, kind, hasMembershipCard(member, context.city.now()))
      const subject = `话费充值 ${value} 元：${mobile}`
      const order = placeOrder(context.city, member, {
        plugin: 'mobilerecharge',
        subject,
        price,
        picture: '/pictures/icons/hfcz.png',
      })
      topUps(context.city).unshift({ order: order.id, mobile, money: value, kind, state: 0 })
      return { orderid: order.id }
    },

    mrechargeOrderList(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // State 0 is falsy, so unpaid top-ups stay hidden. A status that is missing, 0 or not a
      // number lists all paid ones; 3 lists just the refunded.
      const mine = topUps(city).filter(
        ({ order, state }) =>
          state && city.order(order).buyer === mid && (!Number(fields.status) || state === Number(fields.status)),
      )
      const { rows, pages } = paginate(mine, fields.page)
      const list = rows.map(({ order, mobile, money, kind, state }) => ({
        orderno: city.order(order).number,
        status: String(state),
        operator: /^1(3[4-9]|5[0-2789]|8[2-478])/.test(mobile) ? 1 : /^1(3[0-2]|5[56]|8[56])/.test(mobile) ? 2 : 3,
        money,
        type: kind,
        price: city.order(order).price.toFixed(2),
        mobile,
      }))
      return { list, total: pages }
    },
  },
} satisfies Actions
