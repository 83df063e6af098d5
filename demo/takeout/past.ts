import { usualAddress } from '../city/members.ts'
import { pay, place } from '../city/orders.ts'
import type { Past } from '../city/past.ts'
import { billOf } from './bill.ts'

/** A rider is on the way to the city's first member. */
const brought = (id: number, dish: number, num: number): Past => [
  0.02,
  (city) => {
    const [buyer, goods] = [city.member(1001), city.goods(dish)]
    const options = goods.specs.map((spec) => spec.options[0].id)
    const line = { id, mid: buyer.mid, goods, option: options[0] ?? 0, options, num }
    const order = place(city, buyer, {
      id,
      items: [line],
      address: usualAddress(buyer),
      handover: 'rider',
      bill: billOf(city, buyer, city.store(goods.store), [line], 1).bill,
      remark: '放门口，别按门铃，孩子在睡觉',
    })
    pay(city, order, buyer, 'wechat')
    order.state = 'toReceive'
  },
]

/** Two stores, one rider. */
export const past = [brought(24021, 1201, 2), brought(24022, 1205, 1)]
