import { cents } from '@/app/money'
import type { Words } from '@/app/records'
import { filled, isOne } from '@/app/values'

type Flag = number | string

/** What the server says of an order that is to be paid. Any field may be missing. */
export interface PayInfo {
  /** The trade number; a refused payment may bring a new one. */
  tid: string
  price: string
  goodname: string
  balance?: string
  credit?: Flag
  wechat?: Flag
  alipay?: Flag
  yunpay?: Flag
  yunset?: { logo?: string; title?: string; desc?: string }
  /** Exchange vouchers that may pay a part: how much, a hint, and where to get more. */
  diy_userInfo?: { dkprice?: string; dhtip2?: string; dhurl?: string } | [] | ''
  /** Seconds left to pay. */
  sytime?: Flag
}

export interface PayType {
  id: 'balance' | 'voucher' | 'wechat' | 'cloud' | 'alipay'
  /** What the server calls it. */
  pay_type: number
  /** Vouchers pay their part of an order that has any. */
  withVouchers?: true
  offered: (order: PayInfo) => boolean
  icon: string
  title: (order: PayInfo, words: Words) => string
  hint: (order: PayInfo) => string | undefined
}

/** In the order of the screen. */
export const payTypes: PayType[] = [
  {
    id: 'balance',
    pay_type: 1,
    offered: (order) => isOne(order.credit) && !vouchers(order),
    icon: 'merchant/balancePay.svg',
    title: (_, { moneytext }) => `${moneytext}支付`,
    hint: ({ balance }) => `账户余额：¥${balance ?? ''}`,
  },
  {
    id: 'voucher',
    pay_type: 1,
    withVouchers: true,
    offered: (order) => vouchers(order) !== undefined,
    icon: 'merchant/balancePay.svg',
    title: (order) => `兑换券抵扣:可用兑换券金额${order.balance ?? ''}(可抵用${vouchers(order)?.dkprice ?? ''}元)`,
    hint: (order) => vouchers(order)?.dhtip2,
  },
  {
    id: 'wechat',
    pay_type: 2,
    offered: ({ wechat }) => isOne(wechat),
    icon: 'merchant/wechatPay.svg',
    title: () => '微信支付',
    hint: () => '微信支付，安全快捷',
  },
  {
    id: 'cloud',
    pay_type: 5,
    withVouchers: true,
    offered: (order) => isOne(order.yunpay) && !isCovered(order),
    icon: 'merchant/wechatPay.svg',
    title: ({ yunset }) => yunset?.title ?? '',
    hint: ({ yunset }) => yunset?.desc,
  },
  {
    id: 'alipay',
    pay_type: 3,
    offered: ({ alipay }) => isOne(alipay),
    icon: 'merchant/payPal.svg',
    // Platform rule: while an app store reviews the app, Alipay is called "渠道1".
    title: (_, { examineing }) => (Number(examineing) ? '渠道1支付' : '支付宝账号支付'),
    hint: () => '简单、安全、快速',
  },
]

/** The vouchers of an order, where it has any. */
export const vouchers = ({ diy_userInfo }: PayInfo) => filled(diy_userInfo)

/** What is chosen at first. It may be a type that isn't offered: then the user has to choose. */
export function firstChoice(order: PayInfo): PayType['id'] {
  const [wechat, credit, alipay, yunpay] = [order.wechat, order.credit, order.alipay, order.yunpay].map(Number)
  if (isCovered(order)) return 'voucher'
  if (vouchers(order) || (yunpay && !wechat && !credit && !alipay)) return 'cloud'
  if (wechat) return 'wechat'
  return credit ? 'balance' : 'alipay'
}

export const takesVouchers = (chosen?: PayType['id']) =>
  payTypes.some((type) => type.id === chosen && type.withVouchers)

/** What an order with vouchers leaves to pay. */
export function restToPay(order: PayInfo, chosen?: PayType['id']) {
  if (!takesVouchers(chosen) || !order.price) return order.price
  const rest = Number(order.price) - (Number(vouchers(order)?.dkprice) || 0)
  return cents(Math.max(rest, 0))
}

/** Vouchers pay it all: cloud pay, which takes the rest, would ask for nothing. */
const isCovered = (order: PayInfo) => vouchers(order) !== undefined && restToPay(order, 'voucher') === 0
