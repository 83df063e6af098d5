import type { Giveable } from '../gifts/gift'

/** A voucher that a member holds; it came by an order. */
export interface Voucher extends Giveable {
  orderid?: number | string
  orderno?: string
  storeid?: number | string
  storename?: string
  storelogo?: string
  title?: string
  /** On which conditions it can be used. */
  sub_title?: string
  starttime?: string
  endtime?: string
}
