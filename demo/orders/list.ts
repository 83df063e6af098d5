import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { goodsKinds } from '../city/goods.ts'
import type { Member } from '../city/members.ts'
import { cents } from '../city/money.ts'
import { cancel, holderOf, type Order, orderStates, stateText } from '../city/orders.ts'
import { type Id, pageOf } from '../city/records.ts'
import { arrive, note, parcelOf, sendSoon } from './parcels.ts'
import { returnable } from './returns.ts'

const isTheirs = ({ buyer, holder }: Order, mid: number) => [buyer, holder].includes(mid)

/** An order that whoever asks has made, or was given. */
export function knownOrder(ask: Ask, id: Id): Order {
  const order = ask.city.order(id)
  if (!isTheirs(order, signedIn(ask).mid)) throw new Refusal('没有找到这个订单')
  return order
}

/** The same, for whoever wants to do something with it: what was given away is only to be looked at. */
export function ownOrder(ask: Ask, id: Id): Order {
  const order = knownOrder(ask, id)
  if (holderOf(order) !== ask.member?.mid) throw new Refusal('这张卡券已经转赠')
  return order
}

/** Where an order stands for its buyer, or for whoever was given what was left of it. */
export const stateFor = (order: Order, mid: number) => orderStates[holderOf(order) === mid ? order.state : 'done']

export const table = 'order'
const takeout = ({ plugin }: Order) => plugin === 'citydelivery'
/** Among orders the number that dishes have stands for rides, and a store's bill has one, too. */
const kinds = { ...goodsKinds, citydelivery: 0, halfcard: 9 }
export const kindOf = ({ plugin }: Order) => kinds[plugin as keyof typeof kinds] ?? 0

/** Something to give back has cost something. */
export const refundable = (city: City, order: Order) =>
  (order.price > 0 || order.points > 0) && returnable(city, order).possible

/** The tab for what waits to be used has what waits to be sent as well. */
const inTab = (state: number, tab: string) =>
  tab === '10' || String(state) === tab || (tab === '1' && state === orderStates.toSend)

/** What an order is about, in one line: several things stand there with what they cost together. */
export function asOneLine({ lines }: Order) {
  const [line] = lines
  if (lines.length === 1) return line
  return { ...line, option: '', price: cents(lines.reduce((sum, one) => sum + one.price * one.num, 0)) }
}

/** The kinds of orders that can be opened from the list. Any other, once paid, goes there by the name of one that can. */
const opened = 'rush groupon tvfightgroup coupon bargain consumption activity citydelivery hotel pocket'.split(' ')

function row(city: City, order: Order, mid: number) {
  const line = asOneLine(order)
  const stores = (order.covers ?? [order]).flatMap(({ store }) => (store ? city.store(store) : []))
  const shared = order.plugin === 'tvfightgroup'
  return {
    id: order.id,
    plugin: order.paid && !opened.includes(order.plugin) ? 'consumption' : order.plugin,
    status: stateFor(order, mid),
    statusName: order.waits && stateText(order),
    typeid: kindOf(order),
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
    // With takeout 0 says yes, once it is on its way.
    surerefund: refundable(city, order) !== (takeout(order) && order.state !== 'toSend') ? '1' : '0',
    // Bought alone, it has no group to look at.
    fightstatus: shared ? (order.alone ? '2' : '1') : '0',
    groupstatus: shared && !order.alone ? (order.waits ? '1' : '2') : '0',
  }
}

function ordersOf(city: City, { mid }: Member, tab: string) {
  // What several stores bring is paid or given up together, and stands in one row until then.
  const whole = city.orders.filter(({ covers, state }) => covers && state === 'unpaid')
  const parts = whole.flatMap(({ covers = [] }) => covers)
  return (
    city.orders
      .filter((order) => !order.covers || whole.includes(order))
      // Home services have a list of their own.
      .filter((order) => isTheirs(order, mid) && order.plugin !== 'housekeep' && !parts.includes(order))
      .filter((order) => inTab(stateFor(order, mid), tab))
      .sort((one, other) => other.placed - one.placed)
  )
}

/** What waits for a member: to be paid, used, reviewed, received. */
export function orderCounts(city: City, member: Member) {
  const [ordernum1, ordernum2, ordernum3, ordernum4] = ['0', '1', '2', '4'].map(
    (tab) => ordersOf(city, member, tab).length,
  )
  return { ordernum1, ordernum2, ordernum3, ordernum4 }
}

export default {
  member: {
    orderList(ask) {
      const { city, fields } = ask
      const member = signedIn(ask)
      const own = ordersOf(city, member, fields.status)
      const { rows, pages } = pageOf(own, fields.page, 20)
      return { myorder: rows.map((order) => row(city, order, member.mid)), pagetotal: pages, changeflag: 0 }
    },

    remindSend(ask) {
      const order = ownOrder(ask, ask.fields.orderid)
      if (order.state !== 'toSend') throw new Refusal('商家已经发货了')
      note(ask.city, order, { reminded: ask.city.now() })
      sendSoon(ask.city, order, 20_000)
    },
  },

  pay: {
    cancelOrder: (ask) => cancel(ask.city, ownOrder(ask, ask.fields.id), signedIn(ask)),

    sureReceive(ask) {
      const order = ownOrder(ask, ask.fields.id)
      if (order.state !== 'toReceive') throw new Refusal('订单还没有发货')
      arrive(ask.city, order)
    },

    getLogisticsInfo(ask) {
      const order = ownOrder(ask, ask.fields.id)
      const [line] = order.lines
      const { carrier, number, trace } = parcelOf(ask.city, order)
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
