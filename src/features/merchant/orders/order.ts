import { isOneOf, isYes, type LooseList } from '@/app/values'
import type { Answer } from '@/features/orders/FormAnswers.vue'

/** Every field except `id` may be missing. */
export interface StoreOrder {
  id: string | number
  /** The server's table that contains the order. */
  a: string
  /**
   * "citydelivery": takeout, "housekeep": service at the customer's home. Other orders are shipped or redeemed at the
   * store.
   */
  plugin: string
  pluginname: string
  orderno: string
  status: string | number
  statusname: string
  /** 1: the store may refund the order. */
  refundflag: string | number
  nickname: string
  mobile: string
  gimg: string
  gname: string
  optiontitle: string
  num: string | number
  goodsprice: string | number
  /** Only in orders with several goods. */
  goodsarray: LooseList<{ name: string; num: string | number; money: string | number }>
  /** Recipient and parcel. `expressname` is the carrier's code, `expresssn` the tracking number. */
  express?: { name?: string; tel?: string; address?: string; expresssn?: string; expressname?: string }
  /** `deposit` and `livetime` belong to hotel bookings. */
  deposit?: string
  livetime?: string
  remark?: string
  markprice: string
  price: string | number
  /** 1: the customer has filled in a form. */
  moinfoflag: string | number
  moinfo: LooseList<Answer>
}

export interface Carrier {
  name: string
  /** The server's code for the carrier. */
  alias: string
}
/** With `corrects`, the order is already shipped, and its carrier and tracking number change. */
export interface Shipment {
  order: StoreOrder
  corrects: boolean
}
/** The carrier's name and code (`alias`), and the tracking number. */
export type Parcel = Partial<Record<'expressname' | 'alias' | 'expresssn', string>>

export interface ListFlags {
  typelist?: Record<string, string>
  /** 1: the merchant is asked for a photo when finishing an order. */
  fishimg?: string | number
  /** 1: hides 完成 (finish) for services at the customer's home. */
  hkhidefish?: string | number
}

export type OrderOperation = 'form' | 'verify' | 'refund' | 'accept' | 'finish' | 'ship' | 'correct'

const is = (order: StoreOrder, ...states: number[]) => isOneOf(order.status, ...states)
const isTakeout = ({ plugin }: StoreOrder) => plugin === 'citydelivery'
export const isHomeService = ({ plugin }: StoreOrder) => plugin === 'housekeep'
const isPlain = (order: StoreOrder) => !isTakeout(order) && !isHomeService(order)

/** In the order of the buttons. */
const operations: {
  operation: OrderOperation
  text: string
  main?: true
  when: (order: StoreOrder, flags: ListFlags) => boolean
}[] = [
  { operation: 'form', text: '查看表单', when: ({ moinfoflag }) => isYes(moinfoflag) },
  { operation: 'verify', text: '去核销', main: true, when: (order) => is(order, 1) && isPlain(order) },
  { operation: 'refund', text: '退款', when: ({ refundflag }) => isYes(refundflag) },
  { operation: 'accept', text: '接单', main: true, when: (order) => is(order, 8) && isTakeout(order) },
  {
    operation: 'finish',
    text: '完成',
    main: true,
    when: (order, { hkhidefish }) =>
      ((isHomeService(order) && !isYes(hkhidefish)) || isTakeout(order)) &&
      is(order, 1, 4) &&
      !['退款审核', '退款申请中'].includes(order.statusname),
  },
  { operation: 'ship', text: '去发货', main: true, when: (order) => is(order, 8) && isPlain(order) },
  { operation: 'correct', text: '修改物流', when: (order) => is(order, 4) && isPlain(order) },
]
export const availableOperations = (order: StoreOrder, flags: ListFlags) =>
  operations.filter(({ when }) => when(order, flags))
