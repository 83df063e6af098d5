/*
 * Shows a store's orders to its staff and lets them refund, ship or accept them. orderList takes
 * the paid orders from getStoreOrders, narrows them by tab, buyer and number, and turns those of
 * one page into entries with row, which adds what backText says about refunds. The actions that
 * change an order look it up by its id and check the caller against that order, not against a
 * store named in the request. List and refund share the `unread` flag of the return requests.
 */
import { type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { countPieces, getOrderContact, getStoreShare, type Order, orderStates, stateText } from '../city/orders.ts'
import { paginate } from '../city/records.ts'
import { requireDuty } from '../city/staff.ts'
import { formatStay } from '../hotel/stay.ts'
import { getCodes } from '../orders/codes.ts'
import { carriers, getParcel, shipOrder, updateParcel } from '../orders/parcels.ts'
import {
  decideReturn,
  getReturnAmount,
  getReturnEligibility,
  requestReturn,
  returnRequests,
} from '../orders/returns.ts'
import { formatFullAddress } from '../places/addresses.ts'

/** Names of the order types by plugin. */
const kinds: Record<string, string> = {
  rush: '抢购',
  groupon: '团购',
  tvfightgroup: '拼团',
  packages: '礼包',
  coupon: '卡券',
  bargain: '砍价',
  consumption: '积分',
  activity: '活动',
  citydelivery: '同城配送',
  halfcard: '到店买单',
  housekeep: '家政',
  hotel: '酒店',
}
export const getKindText = ({ plugin }: Order) => kinds[plugin] ?? '其他'

/** Returns the store's paid orders, newest first. Without a plugin (or with "0"), returns all types. */
export const getStoreOrders = (city: City, store: number, plugin = '') =>
  city.orders
    .filter((order) => order.store === store && order.paid && (!plugin || plugin === '0' || order.plugin === plugin))
    .sort((one, other) => other.paid!.time - one.paid!.time)

/** Returns the order types that the store has sold, after an entry for all types. */
export const getStoreOrderKinds = (city: City, store: number, all: string) => ({
  0: all,
  ...Object.fromEntries(getStoreOrders(city, store).map((order) => [order.plugin, getKindText(order)])),
})

/**
 * 已完成 (finished) includes orders that only lack a review. While a group is incomplete, its orders appear only under 全部
 * (all).
 */
const inTab = ({ state, waits }: Order, tab = '0') =>
  tab === '0' || (!waits && String(orderStates[state]) === tab) || (tab === '3' && state === 'toReview')

/**
 * Finds the request that still waits for a decision. Requests in other states don't count, so an
 * order whose request was withdrawn or refused gives undefined here.
 */
const asked = (city: City, { id }: Order) =>
  returnRequests(city).find((one) => one.order === id && one.state === 'asked')

/**
 * Returns the part of the status text about refunds: the amount refunded, and the amount requested or still refundable.
 */
function backText(city: City, order: Order) {
  const wish = asked(city, order)
  const { codes, possible } = getReturnEligibility(city, order)
  // Only a remainder smaller than the order gets a note: with 3 pieces and 2 codes still
  // returnable it appears, with 3 of 3 it doesn't, and neither does it for orders without codes.
  const isPart = possible && codes.length > 0 && codes.length < countPieces(order)
  // Parts that don't apply are falsy and get dropped, so an order without refunds adds an empty
  // text. Amounts are named only below the full price: 20 returned of 50 gives "，已退 ¥20.00", while
  // 50 of 50 adds nothing.
  return [
    order.returned && order.returned.money < order.price && `，已退 ¥${order.returned.money.toFixed(2)}`,
    order.stay?.back && '，押金已退',
    wish && wish.money < order.price && `，申请退 ¥${wish.money.toFixed(2)}`,
    !wish && isPart && `，可退 ¥${getReturnAmount(city, order, codes).toFixed(2)}`,
  ]
    .filter(Boolean)
    .join('')
}

/**
 * Builds the entry for one order. The first line supplies picture, option and price; with several
 * lines, the subject replaces the name and `goodsarray` lists them all.
 */
function row(city: City, order: Order) {
  const { lines, address, bill, answers, visitors = [], visitDay } = order
  const [line] = lines
  const { name: nickname, mobile } = getOrderContact(city, order)
  const { carrier, number } = getParcel(city, order)
  // The parcel number and carrier are added to the address only in states other than 'toSend', as
  // there is nothing to track before.
  const left = order.handover === 'parcel' && order.state !== 'toSend'
  // Adds up the discounts only; freight and card price are also in the bill but aren't deducted.
  // An order without a bill shows "0.00".
  const off = bill ? bill.memberOff + bill.leaderOff + bill.pointsOff + bill.packetOff + bill.fullOff : 0
  const told = [
    ...(visitDay ? [{ id: 'text', title: '使用日期', data: visitDay }] : []),
    ...visitors.map(({ name, mobile }) => ({ id: 'text', title: '出行人', data: `${name} ${mobile}` })),
    ...(answers ?? []),
  ]
  return {
    id: order.id,
    a: 'order',
    plugin: order.plugin,
    pluginname: getKindText(order),
    orderno: order.number,
    // While a group is incomplete, its orders can't be changed. The app offers no operations for the status "waits".
    status: order.waits ? 'waits' : orderStates[order.state],
    statusname: stateText(order) + backText(city, order),
    refundflag: Number(Boolean(asked(city, order)) || (order.price > 0 && getReturnEligibility(city, order).possible)),
    nickname,
    mobile,
    gimg: line.picture,
    gname: lines.length > 1 ? order.subject : line.name,
    optiontitle: line.option,
    num: countPieces(order),
    goodsprice: line.price.toFixed(2),
    ...(lines.length > 1 && {
      goodsarray: lines.map(({ name, option, num, price }) => ({
        name: option ? `${name}（${option}）` : name,
        num,
        money: price.toFixed(2),
      })),
    }),
    ...(address && {
      express: {
        name: address.name,
        tel: address.mobile,
        address: formatFullAddress(address),
        ...(left && { expresssn: number, expressname: carriers.find(({ name }) => name === carrier)?.alias }),
      },
    }),
    ...(order.stay && { livetime: formatStay(order.stay), deposit: order.stay.deposit.toFixed(2) }),
    remark: order.remark ?? '',
    markprice: off.toFixed(2),
    price: getStoreShare(order).toFixed(2),
    moinfoflag: Number(told.length > 0),
    moinfo: told,
  }
}

export default {
  store: {
    orderList(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'look')
      const { type, status, userid, keyword = '' } = fields
      // The type has already been applied by getStoreOrders. An empty userid or keyword excludes
      // nothing, since every text includes ''.
      const found = getStoreOrders(city, store.id, type).filter(
        (order) =>
          inTab(order, status) && (!userid || String(order.buyer) === userid) && order.number.includes(keyword.trim()),
      )
      const { rows, pages } = paginate(found, fields.page)
      // Showing an order counts as reading its requests, so only those on this page are marked.
      // storeRefund looks at the same flag later.
      for (const one of returnRequests(city)) if (rows.some(({ id }) => id === one.order)) one.unread = false
      return {
        orderlist: rows.map((order) => row(city, order)),
        pagetotal: pages,
        typelist: getStoreOrderKinds(city, store.id, '全部订单'),
        fishimg: 1,
        hkhidefish: 0,
      }
    },

    /** Refunds what the customer has requested. Without a request, refunds everything that is still refundable. */
    storeRefund(context) {
      const { city, fields } = context
      const order = city.order(fields.id)
      // An order with a worker can be refunded here by that worker alone. For the others, the
      // member needs the 'manage' duty at the order's store.
      if (!order.worker) requireDuty(context, order.store, 'manage')
      else if (order.worker !== requireMember(context).mid) throw new Refusal('这不是您的订单')
      const codes = getCodes(city, order).map(({ text }) => text)
      // An unread request without an open one means that the situation changed since staff last
      // looked, so the refund stops with a message. The flag is cleared before the throw;
      // otherwise this request would stop the next attempt as well.
      const withdrawn = returnRequests(city).find((one) => one.order === order.id && one.unread)
      if (withdrawn && !asked(city, order)) {
        withdrawn.unread = false
        throw new Refusal('买家刚刚撤销了退款申请')
      }
      // Both cases end in the same decision: an open request is used as it is, and without one a
      // request marked `unasked` is made first.
      const request =
        asked(city, order) ?? requestReturn(city, order, { codes, reason: '店家主动退回', detail: '', unasked: true })
      decideReturn(city, request, true)
      return new Success('退款成功')
    },
  },

  pay: {
    getComparisonTable: () => carriers,

    sendGoods(context) {
      const { city, fields } = context
      const order = city.order(fields.orderid)
      requireDuty(context, order.store, 'manage')
      const corrects = fields.edit_flag === '1'
      // Each mode fits exactly one state: first shipping needs 'toSend', correcting needs
      // 'toReceive'. Orders of an incomplete group are refused in both, with a message of their
      // own.
      if (order.handover !== 'parcel' || order.state !== (corrects ? 'toReceive' : 'toSend') || order.waits) {
        throw new Refusal(order.waits ? '还没有成团，请稍后再发货' : '这个订单现在不能发货')
      }
      // An alias that isn't in the table gives undefined, and an empty number is turned into
      // undefined below, so updateParcel gets no empty text for either.
      const carrier = carriers.find(({ alias }) => alias === fields.alias)?.name
      // When correcting, the order has been shipped already, so only the data of the parcel
      // change.
      if (!corrects) shipOrder(city, order)
      updateParcel(city, order, { carrier, number: fields.expresssn || undefined })
    },
  },

  citydelivery: {
    acceptOrderApi(context) {
      const { city, fields } = context
      const order = city.order(fields.orderid)
      requireDuty(context, order.store, 'manage')
      // Accepting is to a rider's order what sending is to a parcel: both go through shipOrder and
      // need the state 'toSend'.
      if (order.handover !== 'rider' || order.state !== 'toSend') throw new Refusal('这个订单现在不能接单')
      shipOrder(city, order)
      return new Success('接单成功')
    },
  },
} satisfies Actions
