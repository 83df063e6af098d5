import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Goods } from '../city/goods.ts'
import { type Order, pay, place, stands } from '../city/orders.ts'
import type { Past } from '../city/past.ts'

/** So long a group waits for others. */
const patience = day

/** Who buys together: the paid order that began the group, and those that joined it. */
export const membersOf = (city: City, group: number) =>
  city.orders.filter((order) => order.paid && stands(order) && (order.id === group || order.group === group))

const begins = ({ paid, alone, group, id }: Order) => paid && !alone && (group ?? id) === id

/** Groups that still wait for somebody. */
export const openGroups = (city: City, goods: Goods) =>
  city.orders
    .filter((order) => order.lines[0].goods === goods.id && begins(order) && stands(order))
    .map((order) => ({
      id: order.id,
      starter: city.member(order.buyer),
      lacks: goods.groupSize - membersOf(city, order.id).length,
      ends: order.paid!.time + patience,
    }))
    .filter(({ lacks, ends }) => lacks > 0 && ends > city.now())

/** Neighbours have begun groups, or joined them, so many days ago. */
const shares = (id: number, ago: number, buyer: number, item: number, group?: number): Past => [
  ago,
  (city) => {
    const [member, goods] = [city.member(buyer), city.goods(item)]
    const options = goods.specs.map((spec) => spec.options[0].id)
    const address = goods.sent ? member.addresses[0] : undefined
    const order = place(city, member, { id, items: [{ goods, options }], address, group })
    pay(city, order, member, 'wechat')
  },
]

export const past: Past[] = [
  shares(16001, 0.7, 1005, 301),
  shares(16002, 0.4, 1010, 301, 16001),
  shares(16003, 0.2, 1012, 301),
  shares(16004, 0.6, 1006, 303),
  shares(16005, 0.1, 1003, 306),
]
