import { roundToCents } from '@/app/money'
import { isYes, nonEmptyRecord, type Value } from '@/app/values'
import { isUnderReview, words } from '@/app/words'

/** The server's response for an unpaid order. Any field may be missing. */
export interface PayInfo {
  /** The trade number; a refused payment may bring a new one. */
  tid: string
  price: string
  goodname: string
  balance?: string
  credit?: Value
  wechat?: Value
  alipay?: Value
  yunpay?: Value
  yunset?: { logo?: string; title?: string; desc?: string }
  /**
   * Exchange vouchers for this order. `dkprice`: the amount that they cover, `dhtip2`: a hint, `dhurl`: where to get
   * more.
   */
  diy_userInfo?: { dkprice?: string; dhtip2?: string; dhurl?: string } | [] | ''
  /** Seconds left to pay. */
  sytime?: Value
}

export interface PaymentMethod {
  id: 'balance' | 'voucher' | 'wechat' | 'cloud' | 'alipay'
  /** The server's number for this method. */
  pay_type: number
  /** The order's vouchers can be used with this method. */
  withVouchers?: true
  isOffered: (order: PayInfo) => boolean
  icon: string
  title: (order: PayInfo) => string
  hint: (order: PayInfo) => string | undefined
}

/** Sorted as the cashier shows them. */
export const paymentMethods: PaymentMethod[] = [
  {
    id: 'balance',
    pay_type: 1,
    isOffered: (order) => isYes(order.credit) && !voucherInfo(order),
    icon: 'merchant/balancePay.svg',
    title: () => `${words.moneytext}支付`,
    hint: ({ balance }) => `账户余额：¥${balance ?? ''}`,
  },
  {
    id: 'voucher',
    pay_type: 1,
    withVouchers: true,
    isOffered: (order) => voucherInfo(order) !== undefined,
    icon: 'merchant/balancePay.svg',
    title: (order) => `兑换券抵扣:可用兑换券金额${order.balance ?? ''}(可抵用${voucherInfo(order)?.dkprice ?? ''}元)`,
    hint: (order) => voucherInfo(order)?.dhtip2,
  },
  {
    id: 'wechat',
    pay_type: 2,
    isOffered: ({ wechat }) => isYes(wechat),
    icon: 'merchant/wechatPay.svg',
    title: () => '微信支付',
    hint: () => '微信支付，安全快捷',
  },
  {
    id: 'cloud',
    pay_type: 5,
    withVouchers: true,
    isOffered: (order) => isYes(order.yunpay) && !isCoveredByVouchers(order),
    icon: 'merchant/wechatPay.svg',
    title: ({ yunset }) => yunset?.title ?? '',
    hint: ({ yunset }) => yunset?.desc,
  },
  {
    id: 'alipay',
    pay_type: 3,
    isOffered: ({ alipay }) => isYes(alipay),
    icon: 'merchant/payPal.svg',
    // Platform rule: while an app store reviews the app, Alipay is called 渠道1 (channel 1).
    title: () => (isUnderReview() ? '渠道1支付' : '支付宝账号支付'),
    hint: () => '简单、安全、快速',
  },
]

export const voucherInfo = ({ diy_userInfo }: PayInfo) => nonEmptyRecord(diy_userInfo)

/** The method that is selected at first. If it isn't offered, the user has to select another one. */
export function defaultPaymentMethod(order: PayInfo): PaymentMethod['id'] {
  const [wechat, credit, alipay, yunpay] = [order.wechat, order.credit, order.alipay, order.yunpay].map(Number)
  if (isCoveredByVouchers(order)) return 'voucher'
  if (voucherInfo(order) || (yunpay && !wechat && !credit && !alipay)) return 'cloud'
  if (wechat) return 'wechat'
  return credit ? 'balance' : 'alipay'
}

export const acceptsVouchers = (chosen?: PaymentMethod['id']) =>
  paymentMethods.some((type) => type.id === chosen && type.withVouchers)

/** The amount that is left to pay after the vouchers. */
export function amountDue(order: PayInfo, chosen?: PaymentMethod['id']) {
  if (!acceptsVouchers(chosen) || !order.price) return order.price
  const rest = Number(order.price) - (Number(voucherInfo(order)?.dkprice) || 0)
  return roundToCents(Math.max(rest, 0))
}

const isCoveredByVouchers = (order: PayInfo) => voucherInfo(order) !== undefined && amountDue(order, 'voucher') === 0
