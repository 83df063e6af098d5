/*
 * Takes an order from the cashier page to the paid state. `getOrderInfo` finds or creates the
 * order and shows its price and balance, then `requestPay` either pays from the balance at once or
 * stores a `paymentRequest` with a sign for an outside payment. That payment comes back through
 * `notify` or the mock Alipay page, and both end in `settle`, which compares the request with the
 * order before it calls `pay`. `payOver` then shows the result. Outside payments find their order
 * by its trade number, which changes when the method or amount does.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { escapeHtml } from '../city/escapeHtml.ts'
import type { Member } from '../city/members.ts'
import {
  getAmountFromBalance,
  getCombinedOrder,
  getOrderCurrency,
  getPaymentDeadline,
  hasGoods,
  type Order,
  type PaymentMethod,
  pay,
  placeOrder,
  pointsEarned,
  requirePayable,
} from '../city/orders.ts'
import { articles } from '../info/articles.ts'
import { getOrCreateTakeoutOrder } from '../takeout/order.ts'
import { createExpiryCheck } from './codes.ts'

/**
 * Keys are the app's `pay_type` values. `blend` isn't among them because it comes from
 * `blendflag`.
 */
const ways: Record<string, PaymentMethod> = { 1: 'balance', 2: 'wechat', 3: 'alipay', 5: 'cloud' }
export const paymentMethodTexts: Record<PaymentMethod, string> = {
  balance: '余额支付',
  blend: '余额支付，其余微信支付',
  wechat: '微信支付',
  alipay: '支付宝',
  cloud: '云闪付',
}

export default {
  pay: {
    getOrderInfo(context) {
      const member = requireMember(context)
      const { orderid, deliverystring } = context.fields
      // Without an order id, the text may lead to an open order or create a new one.
      const named = orderid ? context.city.order(orderid) : getOrCreateOrder(context.city, member, deliverystring)
      // An order that is part of a purchase from several stores is paid through the combined
      // order.
      const order = requirePayable(member, getCombinedOrder(context.city, named))
      // After this, an equal order request creates a new order instead of returning this one.
      order.seen = true
      // `false` for other currencies, so the spread below adds nothing. With 18 vouchers and a
      // price of 25, `dkprice` is "18.00".
      const vouchers = getOrderCurrency(order) === 'vouchers' && {
        dkprice: Math.min(member.vouchers, order.price).toFixed(2),
        dhtip2: '签到和参加调查可以换取兑换券',
        dhurl: `${context.serverUrl}?p=pay&do=vouchers`,
      }
      return {
        tid: order.trade,
        price: order.price.toFixed(2),
        goodname: order.subject,
        balance: member[getOrderCurrency(order)].toFixed(2),
        credit: order.outside ? 0 : 1,
        wechat: 1,
        alipay: 1,
        yunpay: 1,
        yunset: { logo: '/pictures/icons/merchant/yhk.png', title: '云闪付', desc: '银行卡支付，常有立减' },
        ...(vouchers && { diy_userInfo: vouchers }),
        sytime:
          order.stay || hasGoods(order.suborders?.[0] ?? order)
            ? Math.ceil((getPaymentDeadline(order) - context.city.now()) / 1000)
            : 0,
      }
    },

    requestPay(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const order = requirePayable(member, getCombinedOrder(city, byTrade(city, fields.order_no)))
      // For company services, the app sends the cashier's number for Alipay, but means WeChat Pay.
      const known = order.plugin === 'company' ? 'wechat' : ways[fields.pay_type]
      // The blend flag wins over `pay_type`. An unknown type gives `undefined` and is refused
      // below.
      const way = fields.blendflag === '1' ? 'blend' : known
      if (!way) throw new Refusal('请选择支付方式')
      if (way === 'balance') {
        const has = member[getOrderCurrency(order)]
        // A balance of 20 for a price of 25 gives status 2 and nothing is charged. A balance of 0
        // doesn't stop here but goes on to `pay`.
        if (has > 0 && has < order.price) return { status: 2 }
        pay(city, order, member, way)
        return { status: 1 }
      }

      // The part that the balance doesn't cover: with `blend`, a price of 25 and a balance of 20
      // leave 5.
      const amount = fromOutside(order, member, way)
      // A changed method or amount ends the old request. The trade number gets a "0" added, so
      // messages with the old number no longer find the order, and the app has to confirm again
      // with `neworder`.
      if (order.paymentRequest && (order.paymentRequest.way !== way || order.paymentRequest.amount !== amount)) {
        order.paymentRequest = undefined
        order.trade += '0'
        throw new Refusal('支付方式已更换，请重新确认支付', { data: { neworder: order.trade } })
      }
      // Repeating an unchanged request keeps the sign, so a payment that is already under way can
      // still be settled.
      order.paymentRequest ??= { way, amount, sign: crypto.randomUUID() }
      const query = `tid=${order.trade}&sign=${order.paymentRequest.sign}`
      if (way === 'alipay') return `${context.serverUrl}?p=pay&do=alipay&${query}`
      return {
        timeStamp: String(Math.floor(city.now() / 1000)),
        nonceStr: order.trade,
        package: `prepay_id=${order.trade}`,
        paySign: order.paymentRequest.sign,
        stand_in: {
          subject: order.subject,
          amount: amount.toFixed(2),
          notify: `${context.serverUrl}?p=pay&do=notify&${query}`,
        },
      }
    },

    /** The payment service sends this request when it has received the money. */
    notify: ({ city, fields }) => void settle(city, fields),

    /** A mock of Alipay's payment page. Its button sends `yes` to this action. */
    alipay({ city, fields }) {
      const { subject, paymentRequest, state, paid } = byTrade(city, fields.tid)
      // Checked before `settle`, so a second press of the button gets a page that explains the
      // state instead of a refusal.
      if (state !== 'unpaid')
        return page('支付宝', `<h1>${paid ? '订单已经支付过了' : '订单已关闭'}</h1><p>这次没有扣款</p>`)
      // The form has no `action`, so the browser posts to the same address, which still holds
      // `tid` and `sign`.
      if (!fields.yes) {
        const amount = `<h1>￥${paymentRequest?.amount.toFixed(2)}</h1>`
        return page(
          '支付宝',
          `<p>${escapeHtml(subject)}</p>${amount}<form method="post"><button name="yes" value="1">确认付款</button></form>`,
        )
      }
      // Throws if the payment is refused, so the success page appears only after `pay` has run.
      settle(city, fields)
      return page('支付宝', '<h1>付款成功</h1><p>请回到青澜生活查看订单</p>')
    },

    vouchers: () => page('兑换券', '<p>连续签到七天，或者填完一份满意度调查，就会收到兑换券。</p>'),

    payOver(context) {
      const { city, fields } = context
      const order = byTrade(city, fields.tid)
      if (!order.paid || order.buyer !== requireMember(context).mid) throw new Refusal('没有找到这笔付款')
      order.seen = true
      // A free coupon of the same store, offered as a thank-you. `getcouflag` is 1 if the buyer
      // has already ordered it.
      const coupon = city.goodsOnSale.find((one) => one.kind === 'coupon' && !one.price && one.store === order.store)
      // `order.result` is spread last, so its fields replace those of the same name.
      return {
        plugin: order.plugin,
        paytype: paymentMethodTexts[order.paid.way],
        price: order.price.toFixed(2),
        integral: pointsEarned(order),
        balance: '0.00',
        ...(coupon && {
          couponlist: [`${city.store(coupon.store).name}：${coupon.name}`],
          getcouflag: city.orders.some((one) => one.buyer === order.buyer && one.lines[0]?.goods === coupon.id) ? 1 : 0,
          paidprid: coupon.id,
        }),
        advs: articles(city)
          .slice(0, 3)
          .map(({ id, picture }) => ({
            thumb: picture,
            thumburl: `pages/mainPages/headline/headlineDetail?headline_id=${id}`,
          })),
        ...order.result,
      }
    },

    getCoupon(context) {
      const member = requireMember(context)
      const goods = context.city.goods(context.fields.id)
      if (goods.kind !== 'coupon' || goods.price) throw new Refusal('没有可以领取的优惠券')
      // The coupon is free, so it is ordered and paid in one step without an outside payment.
      pay(context.city, placeOrder(context.city, member, { items: [{ goods }] }), member, 'balance')
    },
  },
} satisfies Actions

/**
 * Returns the order for a `deliverystring`. "goods-101" is one piece of the goods 101, any other text describes a
 * takeout order.
 */
function getOrCreateOrder(city: City, member: Member, text = ''): Order {
  // "goods-101" gives the id "101". Empty text doesn't match and goes to takeout.
  const [, id] = text.match(/^goods-(\d+)$/) ?? []
  if (!id) return getOrCreateTakeoutOrder(city, member, text)
  const goods = city.goods(id)
  // Reuses the member's unpaid order, so opening the cashier again doesn't add another.
  const open = city.orders.find(
    (one) => one.buyer === member.mid && one.state === 'unpaid' && one.lines[0]?.goods === goods.id,
  )
  // The text names no options, so the first one of each spec is taken.
  const items = [{ goods, options: goods.specs.map((spec) => spec.options[0].id) }]
  return open ?? placeOrder(city, member, { items, available: createExpiryCheck(city) })
}

function byTrade(city: City, trade: string): Order {
  const order = city.orders.find((one) => one.trade === trade)
  if (!order) throw new Refusal('没有找到这笔付款')
  return order
}

const fromOutside = (order: Order, payer: Member, way: PaymentMethod) =>
  order.price - getAmountFromBalance(order, payer, way)

function settle(city: City, { tid, sign }: ActionContext['fields']) {
  const order = byTrade(city, tid)
  const { paymentRequest } = order
  if (!paymentRequest || paymentRequest.sign !== sign) throw new Refusal('签名有误')
  // The callers pass no member, so the payer is taken from the order.
  const payer = city.member(order.buyer)
  requirePayable(payer, order)
  // The buyer may have spent the balance since the payment began.
  if (fromOutside(order, payer, paymentRequest.way) !== paymentRequest.amount)
    throw new Refusal('余额有变动，请重新支付')
  // Uses the stored method, because the amount was worked out for it.
  pay(city, order, payer, paymentRequest.way)
}

/**
 * Both values go into the HTML unchanged, so callers must escape text such as an order's subject
 * first.
 */
const page = (title: string, content: string) =>
  new Response(
    `<!doctype html><html lang="zh"><meta name="viewport" content="width=device-width"><title>${title}</title>
<style>body { margin: 25vh 24px; font: 16px/1.6 system-ui; text-align: center } button { width: 240px; height: 48px; color: #fff; font: inherit; background: #1677ff; border: 0; border-radius: 24px }</style>
<small>${title}的替身</small>${content}`,
    { headers: { 'content-type': 'text/html; charset=utf-8' } },
  )
