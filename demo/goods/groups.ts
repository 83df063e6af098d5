/*
 * Runs group purchases, in which orders wait until enough members have paid and are refunded if
 * the deadline passes first. A group has no record of its own: its members are found among the
 * city's orders, and `terms` adds the size and deadline. The payment handler is the centre: it
 * starts or joins a group, then either completes it or leaves the order waiting. A simulated
 * member joins by paying for an order, which runs the same handler again, so groups fill one
 * member at a time.
 */
import { type Actions, Refusal } from '../city/actions.ts'
import { day, formatDateTime, hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Goods, getMinPrice } from '../city/goods.ts'
import type { Member } from '../city/members.ts'
import { isValidOrder, type Order, onOrderPaid, pay, placeOrder, refund } from '../city/orders.ts'
import type { PastEvent } from '../city/past.ts'
import { perCity } from '../city/records.ts'
import { pickSimulatedMember, scheduleAttempt } from '../city/simulatedMembers.ts'
import { scheduleShipping } from '../orders/parcels.ts'

/** How long a new group waits for members, in milliseconds. */
const groupTimeout = ({ form }: Goods) => Number(form.grouptime) * hour || day
/** Size and deadline of each group, by its id. Later changes by the store don't affect existing groups. */
const terms = perCity(() => new Map<number, { size: number; ends: number }>())
/** Nobody joins groups for these goods, so that the demo also has groups that fail. */
const unpopular = 304

/** The id of a group is the id of the order that started it. */
const ordersOf = (city: City, group: number) =>
  city.orders.filter((order) => order.paid && (order.id === group || order.group === group))
/**
 * Can be empty for a group whose orders are no longer valid; `groupDetail` handles that case.
 */
const membersOf = (city: City, group: number) => ordersOf(city, group).filter(isValidOrder)

/**
 * An open group is recognised by its first order, which waits and has no `group` of its own.
 */
export const getOpenGroups = (city: City, goods: Goods) =>
  city.orders
    .filter((order) => order.lines[0].goods === goods.id && order.waits && !order.group)
    .map(({ id, buyer }) => {
      // The entry exists because the payment handler stores the terms before it marks an order as
      // waiting.
      const { size, ends } = terms(city).get(id)!
      return { id, starter: city.member(buyer), lacks: size - membersOf(city, id).length, ends }
    })

onOrderPaid('tvfightgroup', (order, city) => {
  // Bought at the alone price, so it neither starts nor joins a group.
  if (order.alone) return
  const goods = city.goods(order.lines[0].goods)
  // Looks again at the time of payment, since the group may have been completed or given up after
  // the order was placed.
  const joined = getOpenGroups(city, goods).find(({ id }) => id === order.group)?.id
  // The order being paid may already count as a member, so it is removed and added back as 1 in
  // the size check.
  const others = joined ? membersOf(city, joined).filter(({ id }) => id !== order.id) : []
  // If the chosen group is gone, the order starts a new one instead of failing.
  if (!others.length) order.group = undefined
  if (!order.group) terms(city).set(order.id, { size: goods.groupSize, ends: city.now() + groupTimeout(goods) })
  // For a size of 2, one other member is enough: 1 + 1 >= 2.
  if (others.length + 1 >= terms(city).get(order.group ?? order.id)!.size) {
    // Only the others need completing. The order being paid hasn't been marked as waiting and goes
    // on like a normal purchase.
    for (const other of others) complete(city, other)
    return
  }
  // Orders to be shipped also stay in this state until `complete` moves them to `toSend`.
  Object.assign(order, { waits: true, state: 'toUse' })
  // Only the first order sets the timer, so each group has one deadline.
  if (!order.group) city.schedule(groupTimeout(goods), () => giveUp(city, order.id))
  // Orders replayed from before the city's start don't attract members, so the groups set up below
  // stay as they are.
  if (city.now() > city.founded && goods.id !== unpopular) {
    scheduleAttempt(city, () => {
      const group = order.group ?? order.id
      const there = membersOf(city, group)
      const member = pickSimulatedMember(
        city,
        there.map(({ buyer }) => buyer),
      )
      // The group may have been completed or given up before the attempt runs. Current members
      // were excluded above, so nobody is picked to join twice.
      if (member && there.some(({ waits }) => waits)) join(city, member, goods, group)
    })
  }
})

/** Confirms an order once its group is complete. */
function complete(city: City, order: Order) {
  order.waits = undefined
  // Orders that aren't shipped keep the state `toUse` and need nothing more.
  if (order.handover !== 'parcel') return
  order.state = 'toSend'
  scheduleShipping(city, order)
}

/** Refunds all members of a group that wasn't completed in time. */
function giveUp(city: City, group: number) {
  // In a completed group no order waits any more, so the timer then finds nothing to refund.
  for (const order of membersOf(city, group).filter(({ waits }) => waits)) {
    order.waits = undefined
    refund(city, order)
  }
}

/**
 * Places and pays an order in one go; the payment triggers the handler above. Without `group` it
 * starts a new group, and `id` fixes the order number for past events.
 */
function join(city: City, member: Member, goods: Goods, group?: number, id?: number) {
  // Takes the first option of each specification.
  const options = goods.specs.map((spec) => spec.options[0].id)
  const address = goods.sent ? member.addresses[0] : undefined
  pay(city, placeOrder(city, member, { id, items: [{ goods, options }], address, group }), member, 'wechat')
}

/** A member starts or joins a group, `ago` days before the city starts. */
const pastGroupOrder = (id: number, ago: number, buyer: number, item: number, group?: number): PastEvent => [
  ago,
  (city) => join(city, city.member(buyer), city.goods(item), group, id),
]

/**
 * Order 16002 joins the group of 16001, so it has to come later in time: 0.4 days before the start
 * against 0.7.
 */
export const past: PastEvent[] = [
  pastGroupOrder(16001, 0.7, 1005, 301),
  pastGroupOrder(16002, 0.4, 1010, 301, 16001),
  pastGroupOrder(16003, 0.2, 1012, 301),
  pastGroupOrder(16004, 0.6, 1006, 303),
  pastGroupOrder(16005, 0.1, 1003, 306),
]

export default {
  tvfightgroup: {
    groupDetail({ city, fields, member }) {
      // Both fields hold order ids, as a group is named after its first order.
      const requestedOrder = city.order(fields.group_id || fields.order_id)
      if (requestedOrder.plugin !== 'tvfightgroup' || requestedOrder.alone || !requestedOrder.paid)
        throw new Refusal('这个订单没有参加拼团')
      const group = requestedOrder.group ?? requestedOrder.id
      const goods = city.goods(requestedOrder.lines[0].goods)
      const members = membersOf(city, group)
      const waits = members.some((order) => order.waits)
      const { size, ends } = terms(city).get(group)!
      // After a failed group has been refunded no valid members may remain, so all paid orders are
      // used to still show who took part.
      const people = (members.length ? members : ordersOf(city, group)).map(({ buyer, paid }) => ({
        mid: buyer,
        time: paid!.time,
      }))
      // `status` is 1 while waiting, 2 when complete and 3 when failed. With a size of 3 and two
      // people, `lacknum` is 1.
      return {
        status: waits ? 1 : members.length ? 2 : 3,
        is_participate: Number(people.some(({ mid }) => mid === member?.mid)),
        neednum: size,
        lacknum: Math.max(0, size - people.length),
        failtime: Math.floor(ends / 1000),
        group_id: group,
        goods: {
          logo: goods.picture,
          name: goods.name,
          peoplenum: size,
          price: getMinPrice(goods).toFixed(2),
          aloneprice: getMinPrice(goods, true).toFixed(2),
          realsalenum: goods.sold,
        },
        user: people.map(({ mid, time }, at) => {
          const { avatar, nickname } = city.member(mid)
          // `kingimg` marks the first person in the list only.
          return { avatar, nickname, createtime: formatDateTime(time), kingimg: Number(!at) }
        }),
      }
    },
  },
} satisfies Actions
