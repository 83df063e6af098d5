import { isOneOf, isYes, type LooseList } from '@/app/values'
import type { Answer } from '@/features/orders/FormAnswers.vue'

/** An order in the store's list. Anything but the id may be missing. */
export interface StoreOrder {
  id: string | number
  /** The server's table that keeps it. */
  a: string
  /** "citydelivery" is brought, "housekeep" is done at the buyer's home; everything else is sent or used at the store. */
  plugin: string
  pluginname: string
  orderno: string
  status: string | number
  statusname: string
  /** 1: the store may give the money back. */
  refundflag: string | number
  nickname: string
  mobile: string
  gimg: string
  gname: string
  optiontitle: string
  num: string | number
  goodsprice: string | number
  /** Of an order of several goods. */
  goodsarray: LooseList<{ name: string; num: string | number; money: string | number }>
  /** Who gets it, and the parcel that it left with: `expressname` is the code of the carrier. */
  express?: { name?: string; tel?: string; address?: string; expresssn?: string; expressname?: string }
  /** Of a stay at a hotel. */
  deposit?: string
  livetime?: string
  remark?: string
  markprice: string
  price: string | number
  /** 1: the buyer has filled in a form. */
  moinfoflag: string | number
  moinfo: LooseList<Answer>
}

export interface Carrier {
  name: string
  /** How the server calls it. */
  alias: string
}
/** The order whose parcel leaves, or has left and gets other data. */
export interface Shipment {
  order: StoreOrder
  corrects: boolean
}
/** Name and code of the carrier, and the number that it has given. */
export type Parcel = Partial<Record<'expressname' | 'alias' | 'expresssn', string>>

/** What goes for the whole list. */
export interface ListFlags {
  typelist?: Record<string, string>
  /** 1: whoever finishes an order shows it in a photo. */
  fishimg?: string | number
  /** 1: work at the buyer's home is finished elsewhere. */
  hkhidefish?: string | number
}

export type OrderOperation = 'form' | 'verify' | 'refund' | 'accept' | 'finish' | 'ship' | 'correct'

const is = (order: StoreOrder, ...states: number[]) => isOneOf(order.status, ...states)
const isBrought = ({ plugin }: StoreOrder) => plugin === 'citydelivery'
export const isHomeService = ({ plugin }: StoreOrder) => plugin === 'housekeep'
const isPlain = (order: StoreOrder) => !isBrought(order) && !isHomeService(order)

/** What the store can do with an order, in the order of the buttons. */
const operations: {
  operation: OrderOperation
  text: string
  main?: true
  when: (order: StoreOrder, flags: ListFlags) => boolean
}[] = [
  { operation: 'form', text: '查看表单', when: ({ moinfoflag }) => isYes(moinfoflag) },
  { operation: 'verify', text: '去核销', main: true, when: (order) => is(order, 1) && isPlain(order) },
  { operation: 'refund', text: '退款', when: ({ refundflag }) => isYes(refundflag) },
  { operation: 'accept', text: '接单', main: true, when: (order) => is(order, 8) && isBrought(order) },
  {
    operation: 'finish',
    text: '完成',
    main: true,
    when: (order, { hkhidefish }) =>
      ((isHomeService(order) && !isYes(hkhidefish)) || isBrought(order)) &&
      is(order, 1, 4) &&
      !['退款审核', '退款申请中'].includes(order.statusname),
  },
  { operation: 'ship', text: '去发货', main: true, when: (order) => is(order, 8) && isPlain(order) },
  { operation: 'correct', text: '修改物流', when: (order) => is(order, 4) && isPlain(order) },
]
export const availableOperations = (order: StoreOrder, flags: ListFlags) =>
  operations.filter(({ when }) => when(order, flags))
