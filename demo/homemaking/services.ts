/*
 * Keeps the home services of a city and carries their orders from booking to review.
 * `orderService` turns a service into an order, and payment triggers the `onOrderPaid` handler,
 * which finishes the visit two minutes later unless a user handles the order. Finishing can in
 * turn schedule a review. Approving the service of a new provider starts the same path with a
 * simulated buyer. The delayed steps look at the state of the order or service again when they
 * run, because it can change while they wait.
 */
import { Refusal } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Member, onAccountDeleted, usesApp } from '../city/members.ts'
import { countPieces, isValidOrder, type Order, onOrderPaid, pay, placeOrder } from '../city/orders.ts'
import { getById, type Id, perCity } from '../city/records.ts'
import { submitForReview } from '../city/review.ts'
import { pickSimulatedMember, scheduleAttempt } from '../city/simulatedMembers.ts'
import { isOrderHandledByUser } from '../city/staff.ts'
import { addReview } from '../orders/reviews.ts'
import { firstServices } from './firstServices.ts'
import { findProviderEntry, providerEntries } from './providerEntries.ts'

/** Belongs to a store, or to the entry of a provider without a store. */
export interface Service {
  id: number
  store?: number
  entry?: number
  title: string
  cates: number[]
  /** 0: price by arrangement, 1: `price` is a deposit, 2: `price` is the full price. */
  pricetype: number
  price: number
  unit: string
  thumb: string
  adv: string[]
  videourl: string
  /** Plain text. */
  detail: string
  /** Services that are `gone` remain for old orders. */
  state: 'on' | 'off' | 'checking' | 'refused' | 'gone'
  reason: string
}

/**
 * The row is spread last, so its own values replace the defaults. A row with a price of 80 gets
 * `pricetype` 2, and a row without a price gets 0.
 */
export const services = perCity(() =>
  firstServices.map(({ art, ...row }): Service => {
    const [thumb, ...adv] = ['', '-2', '-3'].map((side) => `/pictures/goods/${art}${side}.png`)
    const pricetype = row.price ? 2 : 0
    return { pricetype, price: 0, unit: '', thumb, adv, videourl: '', state: 'on', reason: '', ...row }
  }),
)

// The lookup passes no `store`, so services that belong to a store stay as they are, even if this
// member owns it.
onAccountDeleted((city, mid) => {
  const entry = findProviderEntry(city, mid)
  if (!entry) return
  entry.state = 'refused'
  for (const one of getServicesByOwner(city, { entry: entry.id })) one.state = 'gone'
})

export const getService = (city: City, id: Id) => getById(services(city), id, '项目已下架或被删除')

/**
 * `store` decides first. Without one, the entry must exist, since callers read its fields without
 * a check.
 */
export const getServiceOwner = (city: City, { store, entry }: Service) =>
  store ? { store: city.store(store) } : { entry: providerEntries(city).find(({ id }) => id === entry)! }

/** Includes unpublished services. */
export const getServicesByOwner = (city: City, { store, entry }: Pick<Service, 'store' | 'entry'>) =>
  services(city).filter((one) => one.state !== 'gone' && one.store === store && one.entry === entry)

/** Returns published services, except those of stores that have disabled home services. */
export const getAvailableServices = (city: City) =>
  services(city).filter(
    ({ state, store }) => state === 'on' && (!store || city.stores.some(({ id, atHome }) => id === store && atHome)),
  )

export const isServiceOrder = ({ plugin, handover }: Order) => plugin === 'housekeep' && handover === 'visit'

export const countSold = (city: City, { id }: Service) =>
  city.orders
    .filter((order) => isServiceOrder(order) && order.about === id && order.paid && isValidOrder(order))
    .reduce((sum, order) => sum + countPieces(order), 0)

interface Wish {
  id?: number
  num?: number
  address?: Order['address']
}

/** Orders a service. If its price is by arrangement, the order is free and counts as paid. */
export function orderService(city: City, buyer: Member, service: Service, { num = 1, ...wish }: Wish = {}) {
  const { id: about, store, entry, title: subject, thumb: picture, price } = service
  // For a store's service, `worker` stays undefined, so the check below only stops providers with
  // an entry.
  const worker = entry && getServiceOwner(city, service).entry!.mid
  if (worker === buyer.mid) throw new Refusal('不能预约自己的服务')
  const address = wish.address ?? buyer.addresses[0]
  if (!address) throw new Refusal('请选择上门地址')
  const whole = { about, store, worker, subject, picture, num, price: price * num, address }
  const order = placeOrder(city, buyer, {
    plugin: 'housekeep',
    handover: 'visit',
    id: wish.id,
    ...whole,
    // Reads the state from the shared service record at the time of the call, so a service
    // withdrawn after `orderService` began is noticed too.
    available() {
      if (['off', 'gone'].includes(service.state)) throw new Refusal('项目已下架或被删除')
    },
  })
  // An order with a price is returned unpaid, and the caller has to arrange payment. At price 0
  // the balance payment takes nothing but still runs the steps that follow a payment.
  return order.price ? order : pay(city, order, buyer, 'balance')
}

export function finishServiceOrder(city: City, order: Order) {
  if (order.state !== 'toUse') throw new Refusal('这个订单现在不能完成')
  order.state = 'toReview'
  // The city writes reviews only for members who don't use the app.
  if (usesApp(city.member(order.buyer))) return
  city.schedule(minute, () => {
    if (order.state === 'toReview') addReview(city, order, { stars: 5, text: '准时，干净，下次还找您。', pictures: [] })
  })
}

onOrderPaid('housekeep', (order, city) => {
  // Orders paid no later than the city's founding get no automatic visit.
  if (!isServiceOrder(order) || city.now() <= city.founded) return
  city.schedule(2 * minute, () => {
    if (order.state === 'toUse' && !isOrderHandledByUser(city, order)) finishServiceOrder(city, order)
  })
})

/** Every service is approved. A new provider then receives a first order. */
export function submitServiceForReview(city: City, service: Service) {
  const { entry } = getServiceOwner(city, service)
  submitForReview(city, service, () => {
    // Runs on approval, not on submission. An order in any state counts, so a provider with only a
    // cancelled order is no longer new.
    const isFirst = entry && !city.orders.some(({ worker }) => worker === entry.mid)
    if (isFirst) scheduleAttempt(city, () => firstOrder(city, service, entry.mid))
    return { state: 'on' }
  })
}

function firstOrder(city: City, service: Service, provider: number) {
  const buyer = pickSimulatedMember(city, [provider])
  // The attempt runs later, so the service may have been withdrawn by then, or no simulated member
  // may be left to pick.
  if (service.state !== 'on' || !buyer) return
  const order = orderService(city, buyer, service)
  // A free order was already paid inside `orderService` and must not be paid twice.
  if (!order.paid) pay(city, order, buyer, 'wechat')
}
