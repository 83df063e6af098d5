import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { goodsKinds } from '../city/goods.ts'
import type { Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { cancel, getOrderHolder, type Order, orderStates, stateText } from '../city/orders.ts'
import { type Id, paginate } from '../city/records.ts'
import { getParcel, markReceived, scheduleShipping, updateParcel } from './parcels.ts'
import { getReturnEligibility } from './returns.ts'

const isTheirs = ({ buyer, holder }: Order, mid: number) => [buyer, holder].includes(mid)

/** Returns an order that the member has placed or was given. */
export function requireReadableOrder(context: ActionContext, id: Id): Order {
  const order = context.city.order(id)
  if (!isTheirs(order, requireMember(context).mid)) throw new Refusal('没有找到这个订单')
  return order
}

/** Like `requireReadableOrder`, for changing the order. A buyer who has given an order away can only read it. */
export function requireOwnOrder(context: ActionContext, id: Id): Order {
  const order = requireReadableOrder(context, id)
  if (getOrderHolder(order) !== context.member?.mid) throw new Refusal('这张卡券已经转赠')
  return order
}

/** Returns the order's status for a member. A buyer who has given the order away sees it as completed. */
export const getStateNumber = (order: Order, mid: number) =>
  orderStates[getOrderHolder(order) === mid ? order.state : 'done']

export const table = 'order'
const takeout = ({ plugin }: Order) => plugin === 'citydelivery'
/**
 * Order types in the app's lists of orders. `goodsKinds` has 12 for takeout, but these lists use 12 for rides and 0 for
 * takeout. 9 is a bill paid at a store.
 */
const kinds = { ...goodsKinds, citydelivery: 0, halfcard: 9 }
export const getKindNumber = ({ plugin }: Order) => kinds[plugin as keyof typeof kinds] ?? 0

/** A free order has no refund. */
export const isRefundable = (city: City, order: Order) =>
  (order.price > 0 || order.points > 0) && getReturnEligibility(city, order).possible

/** Tab 10 has all orders. Tab 1 (to use) also has the orders that wait for shipping. */
const inTab = (state: number, tab: string) =>
  tab === '10' || String(state) === tab || (tab === '1' && state === orderStates.toSend)

/** Returns an order as a single line. If it has several lines, their prices are added up. */
export function mergeLines({ lines }: Order) {
  const [line] = lines
  if (lines.length === 1) return line
  return { ...line, option: '', price: roundToCents(lines.reduce((sum, one) => sum + one.price * one.num, 0)) }
}

/**
 * The app's list can only open orders with these plugins. All other paid orders are sent as `consumption`, so that the
 * list can open them.
 */
const opened = 'rush groupon tvfightgroup coupon bargain consumption activity citydelivery hotel pocket'.split(' ')

function row(city: City, order: Order, mid: number) {
  const line = mergeLines(order)
  const stores = (order.suborders ?? [order]).flatMap(({ store }) => (store ? city.store(store) : []))
  const shared = order.plugin === 'tvfightgroup'
  return {
    id: order.id,
    plugin: order.paid && !opened.includes(order.plugin) ? 'consumption' : order.plugin,
    status: getStateNumber(order, mid),
    statusName: order.waits && stateText(order),
    typeid: getKindNumber(order),
    activityid: line.goods ?? order.about ?? order.store,
    recordid: order.id,
    sid: stores[0]?.id,
    a: table,
    shop_img: stores[0]?.logo,
    storename: stores.map(({ name }) => name).join('、') || '青澜生活',
    goodsimg: line.picture,
    goodsname: order.subject,
    optionname: line.option,
    goodsprice: line.price.toFixed(2),
    num: order.lines.reduce((sum, { num }) => sum + num, 0),
    price: order.price.toFixed(2),
    paidprid: 0,
    tid: order.trade,
    // For takeout that has left the store, 0 allows a refund. For all other orders, 1 allows it.
    surerefund: isRefundable(city, order) !== (takeout(order) && order.state !== 'toSend') ? '1' : '0',
    // An order that was bought alone has no group page.
    fightstatus: shared ? (order.alone ? '2' : '1') : '0',
    groupstatus: shared && !order.alone ? (order.waits ? '1' : '2') : '0',
  }
}

function ordersOf(city: City, { mid }: Member, tab: string) {
  // An unpaid order for several stores has a single row, because it is paid or cancelled as a whole.
  const whole = city.orders.filter(({ suborders: covers, state }) => covers && state === 'unpaid')
  const parts = whole.flatMap(({ suborders: covers = [] }) => covers)
  return (
    city.orders
      .filter((order) => !order.suborders || whole.includes(order))
      // Home services have their own list.
      .filter((order) => isTheirs(order, mid) && order.plugin !== 'housekeep' && !parts.includes(order))
      .filter((order) => inTab(getStateNumber(order, mid), tab))
      .sort((one, other) => other.placed - one.placed)
  )
}

/** How many orders the member still has to pay, use, review and receive. */
export function countPendingOrders(city: City, member: Member) {
  const [ordernum1, ordernum2, ordernum3, ordernum4] = ['0', '1', '2', '4'].map(
    (tab) => ordersOf(city, member, tab).length,
  )
  return { ordernum1, ordernum2, ordernum3, ordernum4 }
}

export default {
  member: {
    orderList(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const own = ordersOf(city, member, fields.status)
      const { rows, pages } = paginate(own, fields.page, 20)
      return { myorder: rows.map((order) => row(city, order, member.mid)), pagetotal: pages, changeflag: 0 }
    },

    remindSend(context) {
      const order = requireOwnOrder(context, context.fields.orderid)
      if (order.state !== 'toSend') throw new Refusal('商家已经发货了')
      updateParcel(context.city, order, { reminded: context.city.now() })
      scheduleShipping(context.city, order, 20_000)
    },
  },

  pay: {
    cancelOrder: (context) => cancel(context.city, requireOwnOrder(context, context.fields.id), requireMember(context)),

    sureReceive(context) {
      const order = requireOwnOrder(context, context.fields.id)
      if (order.state !== 'toReceive') throw new Refusal('订单还没有发货')
      markReceived(context.city, order)
    },

    getLogisticsInfo(context) {
      const order = requireOwnOrder(context, context.fields.id)
      const [line] = order.lines
      const { carrier, number, trace } = getParcel(context.city, order)
      return {
        goods_logo: line.picture,
        goods_name: line.name,
        spec: line.option,
        num: line.num,
        express_name: carrier,
        express_no: number,
        is_have: Number(trace.length > 0),
        list: trace,
      }
    },
  },
} satisfies Actions
