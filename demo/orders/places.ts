/*
 * Builds the app addresses that lead to an order's own page, or to what was bought when a paid
 * order has no goods. Both functions only read the order and return a string, and the plugin
 * decides which page it is.
 */
import type { Order } from '../city/orders.ts'

export const orderPageUrl = ({ id, plugin, store }: Order) =>
  plugin === 'citydelivery'
    ? `pages/subPages/orderList/orderTakeout/orderTakeout?orderid=${id}&sid=${store}&plugin=${plugin}&state=2`
    : `pages/subPages/orderList/orderDetails/orderDetails?orderid=${id}&plugin=${plugin}`

/** Pages for paid orders without goods, by plugin. An address that ends in "=" gets the id of what was paid for. */
const places: Record<string, string> = {
  citycard: 'pages/subPages/businesscard/carddetail/carddetail?cardid=',
  company: 'pages/daiban/dblist/index',
  dating: 'pages/subPages2/blindDate/personal',
  halfcard: 'pages/mainPages/store/index?sid=',
  house: 'pages/subPages2/houseproperty/personalcenter/personalcenter',
  housekeep: 'pages/subPages2/homemaking/homeUser/homeUser',
  member: 'pages/subPages/balance/balance',
  mobilerecharge: 'pages/subPages2/voucherCenter/phoneOrders',
  opencard: 'pages/mainPages/memberCard/memberCard',
  pocket: 'pages/subPages/postDetails/postDetails?id=',
  recruit: 'pages/subPages2/hirePlatform/recruitmentDetails/recruitmentDetails?id=',
  store: 'pages/subPages/merchant/merchantChangeShop/merchantChangeShop',
  taxipay: 'pages/subPages/homepage/homepage/homepage?mid=',
  vehicle: 'pages/subPages2/hitchRide/hitchRideDetails/hitchRideDetails?id=',
  yellowpage: 'pages/subPages2/phoneBook/logistics/logistics?id=',
}
/**
 * A plugin without an entry gives an empty string, so callers must expect that. With `about` 7,
 * `pocket` ends in "?id=7"; without `about`, the store's id is appended instead. Pages not ending
 * in "=" get no id.
 */
export function paidSubjectUrl({ plugin, about, store }: Order) {
  const page = places[plugin] ?? ''
  return page.endsWith('=') ? `${page}${about ?? store}` : page
}
