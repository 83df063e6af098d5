import type { Id } from '@/app/values'
import { withQuery } from '@/platform/query'

export const orderDetailUrl = (orderid?: Id, plugin?: Id) =>
  withQuery('pages/subPages/orderList/orderDetails/orderDetails', { orderid, plugin })
export const takeoutOrderUrl = (orderid: Id, sid: Id, plugin = 'citydelivery') =>
  withQuery('pages/subPages/orderList/orderTakeout/orderTakeout', { orderid, sid, plugin, state: 2 })
/** `a` is the server's table that contains the order. */
export const parcelTrackingUrl = (order_id: Id, a: Id) =>
  withQuery('pages/mainPages/express/express', { order_id, table_id: a })
/** Here `plugin` is the number of the kind of goods, except for takeout and some services, which have a name. */
export const reviewFormUrl = (order: { goods_id?: Id; order_id: Id; plugin: Id; a: Id }) =>
  withQuery('pagesA/comment/comment', order)
/** With `afterid`, the new request replaces a refused request. */
export const afterSaleFormUrl = (id: Id, plugin: string, afterid?: Id) =>
  withQuery('pages/subPages/orderList/afterSale/afterSale', { afterid, id, plugin })
export const afterSaleDetailUrl = (id: Id, plugin: string, orderno: Id) =>
  withQuery('pages/subPages/afterSale/afterDatli/afterDatli', { id, plugin, orderno })
export const groupUrl = (orderid: Id, plugin: string, id: Id) =>
  withQuery('pages/subPages/group/assemble/assemble', { orderid, plugin, id })
export const couponUrl = (order_id?: Id, id?: Id) =>
  withQuery('pages/subPages/coupon/couponDetails/couponDetails', { order_id, id })
