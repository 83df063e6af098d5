import type { LooseList, Value } from '@/app/values'
import type { Location } from '@/platform/place'
import type { Answer } from './FormAnswers.vue'

/**
 * An order as the detail page receives it. Numbers may come as text. Fields that a kind of order doesn't have are
 * missing.
 */
export interface OrderRecord {
  status: Value
  tiptext: string
  /** Deadline for the payment, in Unix seconds. */
  sytime: Value
  /** 1: used at the store with codes, 2: shipped, 3: a secret code to enter elsewhere. */
  usestatus: Value
  /** "0": the order has no store. */
  sid: Value
  id: Value
  /** The server's table that contains the order. */
  a: string
  expresssn: string | null
  expressname: string
  expName: string
  expTel: string
  expAddress: string

  /** How many codes can still be used. */
  codeNum: Value
  estimatetime: string
  verkeystatus: Value
  checkcodes: LooseList<{ checkcode: string; status: Value; appointstatus?: Value }>
  appointstatus: Value
  qrcode: string
  alAppointFlag: Value
  appointNum: Value

  storename: string
  address: string
  distance: string
  location: Location
  mobile: string

  goodLogo: string
  goodName: string
  optionName: string
  num: Value
  unitPrice: Value
  goodsid: Value
  pluginno: Value
  goodsurl: string
  /** Only hotel orders have this field and the next four. */
  roomtype: Value
  goodsimg: string
  goodsname: string
  time: string
  deposit: Value

  pftflag: Value
  /** Both fields are lists until the ticket supplier has answered. */
  pftinfo: { UUqrcodeIMG: string | unknown[]; UUcode: Value | unknown[] }
  addresstype: Value
  activityAddress: string
  activityLat: Value
  activityLng: Value

  orderno: string
  createtime: string
  moinfo: LooseList<Answer>
  paytype: string
  blendcredit: Value
  blendwx: Value
  paytime: string
  refundtime: string
  buyremark: string
  adminremark: string

  goodsprice: Value
  expressprice: Value
  cardprice: Value
  com_dis_price: Value
  vipdiscount: Value
  redpackcount: Value
  creditmoney: Value
  fullreducemoney: Value
  usecredit: Value
  actualprice: Value

  surerefund: Value
  isRemind: unknown
}
export type Order = Partial<OrderRecord>

/** The lines that explain the price: first what was charged, then the discounts. */
export function priceBreakdown(order: Order) {
  const money = (value?: Value) => value !== undefined && value !== null && `¥${value}`
  const off = (value?: Value) => value !== undefined && value !== null && `-¥${value}`
  const rows: [label: string, value: Value | false | undefined, shown: unknown][] = [
    ['商品金额', money(order.goodsprice), true],
    ['运费', money(order.expressprice), !order.roomtype],
    ['押金', money(order.deposit), order.roomtype],
    ['开通会员', money(order.cardprice), order.cardprice],
    ['团长优惠', off(order.com_dis_price), String(order.com_dis_price) !== '0'],
    ['会员优惠', off(order.vipdiscount), Number(order.vipdiscount) !== 0],
    ['红包抵扣', off(order.redpackcount), order.redpackcount],
    ['积分抵扣', off(order.creditmoney), Number(order.creditmoney) > 0],
    ['满减优惠', off(order.fullreducemoney), Number(order.fullreducemoney) > 0],
    ['花费积分', order.usecredit, Number(order.usecredit) > 0],
  ]
  return rows.flatMap(([label, value, shown]) => (shown && value ? [{ label, value }] : []))
}

/** The payment, and the remarks of the buyer and the merchant. `balance` is the operator's name for the balance. */
export function paymentDetails(order: Order, balance: string) {
  const state = String(order.status)
  if (state === '0' || state === '5') return []
  const parts = [
    order.blendcredit && `${balance}:${order.blendcredit}`,
    order.blendwx && `微信:${order.blendwx}`,
  ].filter(Boolean)
  return [
    { label: '支付方式', value: `${order.paytype ?? ''}${parts.length ? `(${parts.join(' ')})` : ''}` },
    { label: '支付时间', value: order.paytime },
    { label: '退款时间', value: state === '7' ? order.refundtime : '' },
    { label: order.roomtype ? '到店时间' : '买家备注', value: order.buyremark },
    { label: '商家备注', value: order.adminremark },
  ]
}
