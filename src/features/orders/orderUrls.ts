import type { Value } from '@/app/values'
import { withQuery } from '@/platform/query'

export const orderDetailUrl = (orderid?: Value, plugin?: Value) =>
  withQuery('pages/subPages/orderList/orderDetails/orderDetails', { orderid, plugin })
export const takeoutOrderUrl = (orderid: Value, sid: Value, plugin = 'citydelivery') =>
  withQuery('pages/subPages/orderList/orderTakeout/orderTakeout', { orderid, sid, plugin, state: 2 })
/** `a` is the server's table that contains the order. */
export const parcelTrackingUrl = (order_id: Value, a: Value) =>
  withQuery('pages/mainPages/express/express', { order_id, table_id: a })
/** Here `plugin` is the number of the kind of goods, except for takeout and some services, which have a name. */
export const reviewFormUrl = (order: { goods_id?: Value; order_id: Value; plugin: Value; a: Value }) =>
  withQuery('pagesA/comment/comment', order)
/** With `afterid`, the new request replaces a refused request. */
export const afterSaleFormUrl = (id: Value, plugin: string, afterid?: Value) =>
  withQuery('pages/subPages/orderList/afterSale/afterSale', { afterid, id, plugin })
export const afterSaleDetailUrl = (id: Value, plugin: string, orderno: Value) =>
  withQuery('pages/subPages/afterSale/afterDatli/afterDatli', { id, plugin, orderno })
export const groupUrl = (orderid: Value, plugin: string, id: Value) =>
  withQuery('pages/subPages/group/assemble/assemble', { orderid, plugin, id })
export const couponUrl = (coupon: { order_id?: Value; plugin?: string; id?: Value }) =>
  withQuery('pages/subPages/coupon/couponDetails/couponDetails', coupon)
