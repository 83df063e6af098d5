/*
 * Places orders for home services, lists them for buyers and providers, and finishes them. Buyer
 * and provider lists run through the same functions, with the role choosing the tabs, the order
 * field to match and the details in each row. Placing and finishing are left to the services
 * module once the request has been checked here.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { getOrderContact, type Order, orderStates } from '../city/orders.ts'
import { getById, paginate } from '../city/records.ts'
import { worksAt } from '../city/staff.ts'
import { findProviderEntry } from './providerEntries.ts'
import { finishServiceOrder, getAvailableServices, isServiceOrder, orderService } from './services.ts'

/** Order states under each tab. An empty list means all states. */
const tabs: Record<'buyer' | 'worker', Order['state'][][]> = {
  buyer: [[], ['unpaid'], ['toUse'], ['toReview', 'done']],
  worker: [[], ['toUse'], ['toReview'], ['done']],
}

/**
 * The role doubles as the name of the order field that must hold the member's id. filter makes a
 * new array, so the sort, newest first, leaves city.orders untouched.
 */
const ordersOf = (city: City, role: keyof typeof tabs, mid: number) =>
  city.orders
    .filter((order) => isServiceOrder(order) && order[role] === mid)
    .sort((one, other) => other.placed - one.placed)
export const countServiceOrders = (city: City, mid: number) => ordersOf(city, 'buyer', mid).length

function row(city: City, order: Order, role: keyof typeof tabs) {
  const buyer = city.member(order.buyer)
  const { store: sid, worker, address, lines } = order
  const store = sid ? city.store(sid) : undefined
  // The worker's entry is looked up just for orders without a store, so a store's name and logo
  // take precedence.
  const entry = store ? undefined : findProviderEntry(city, worker)
  const provider = { artificerLogo: store?.logo ?? entry?.thumb, artificerName: store?.name ?? entry?.name }
  // Each side sees the other's mobile: the buyer gets that of the store or provider, the provider
  // that of the order's contact.
  return {
    id: order.id,
    fkid: order.about,
    title: order.subject,
    thumb: lines[0].picture,
    price: order.price.toFixed(2),
    status: orderStates[order.state],
    express: address && { address: [address.place, address.door].filter(Boolean).join(' ') },
    ...(role === 'buyer' && provider),
    avatar: buyer.avatar,
    nickname: buyer.nickname,
    mid: buyer.mid,
    mobile: role === 'buyer' ? (store?.mobile ?? entry?.mobile) : getOrderContact(city, order).mobile,
  }
}

const list = (role: keyof typeof tabs) => (context: ActionContext) => {
  const { city, fields } = context
  // A missing status becomes NaN and finds no tab, which means no filter, as for tab 0. Status '3'
  // selects toReview and done for a buyer, but just done for a worker.
  const states = tabs[role][Number(fields.status)] ?? []
  const found = ordersOf(city, role, requireMember(context).mid).filter(
    ({ state }) => !states.length || states.includes(state),
  )
  const { rows, pages } = paginate(found, fields.page)
  return { list: rows.map((order) => row(city, order, role)), total: pages, hidefish: 0 }
}

export default {
  housekeep: {
    creatOrderApi(context) {
      const { city, fields } = context
      const buyer = requireMember(context)
      const service = getById(getAvailableServices(city), fields.id, '项目已下架或被删除')
      const num = Number(fields.num)
      // Refuses 0, fractions such as 1.5, and text, which Number turns into NaN. An empty string
      // becomes 0 and is refused too.
      if (!Number.isInteger(num) || num < 1) throw new Refusal('请选择份数')
      // The search covers the buyer's own addresses, so the id of somebody else's address is not
      // found.
      const address = getById(buyer.addresses, fields.expressid, '请选择上门地址')
      const order = orderService(city, buyer, service, { num, address })
      // Status 1 tells the page that the order is already paid.
      return { status: order.paid ? 1 : 0, orderid: order.id }
    },

    memberOrderList: list('buyer'),
    artificerOrderList: list('worker'),

    /** Both the buyer and the provider can finish an order. */
    finishOrder(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      const order = city.order(fields.id)
      const atStore = order.store !== undefined && worksAt(city, city.store(order.store), mid, 'manage')
      // Channel '2' means the member acts as the worker. Otherwise the buyer may finish the order,
      // and so may someone with the manage duty at its store.
      const may = fields.channel === '2' ? order.worker === mid : order.buyer === mid || atStore
      // Orders of other kinds are refused with the same message, before finishServiceOrder can
      // reach them.
      if (!isServiceOrder(order) || !may) throw new Refusal('这不是您的订单')
      finishServiceOrder(city, order)
      return new Success('操作成功')
    },
  },
} satisfies Actions
