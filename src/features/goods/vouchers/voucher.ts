import type { Giveable } from '../gifts/gift'

/** A voucher in the member's own list. */
export interface Voucher extends Giveable {
  orderid?: number | string
  orderno?: string
  storeid?: number | string
  storename?: string
  storelogo?: string
  title?: string
  /** Conditions of use. */
  sub_title?: string
  starttime?: string
  endtime?: string
}
