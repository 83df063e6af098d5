import type { LooseList } from '@/app/values'
import type { Location } from '@/platform/place'
import type { Answer } from './FormAnswers.vue'

type Value = number | string

/** An order as its detail page gets it. Numbers may come as text, and whatever a kind of order doesn't have is missing. */
export interface OrderRecord {
  status: Value
  tiptext: string
  /** When it lapses without its money, in Unix seconds. */
  sytime: Value
  /** 1: used with codes, 2: sent, 3: a secret to type in elsewhere. */
  usestatus: Value
  /** "0": no store. */
  sid: Value
  id: Value
  /** The server's table that keeps it. */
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
  /** Of a hotel order only, as the next ones. */
  roomtype: Value
  goodsimg: string
  goodsname: string
  time: string
  deposit: Value

  pftflag: Value
  /** Both are lists until the supplier has answered. */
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

/** How the price came about: what there was to pay for, then what was taken off. */
export function priceBreakdown(order: Order) {
  const money = (value?: Value) => value !== undefined && value !== null && `¥${value}`
  const off = (value?: Value) => value !== undefined && value !== null && `-¥${value}`
  const rows: [label: string, value: string | number | false | undefined, shown: unknown][] = [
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

/** How it was paid, and what buyer and merchant have remarked; `balance` is the operator's word for it. */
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
