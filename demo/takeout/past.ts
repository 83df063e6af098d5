/*
 * Builds two past takeout orders for member 1001. Each pairs the number 0.02 with a function that
 * places the order in the given city, pays it and marks it as under way.
 */
import { getDefaultAddress } from '../city/members.ts'
import { pay, placeOrder } from '../city/orders.ts'
import type { PastEvent } from '../city/past.ts'
import { calculateTakeoutBill } from './bill.ts'

/** An order that a rider is delivering to the first member. */
const pastTakeoutOrder = (id: number, dish: number, num: number): PastEvent => [
  0.02,
  (city) => {
    const [buyer, goods] = [city.member(1001), city.goods(dish)]
    // A dish without specs gives an empty list here, and `option` then falls back to 0.
    const options = goods.specs.map((spec) => spec.options[0].id)
    const line = { id, mid: buyer.mid, goods, option: options[0] ?? 0, options, num }
    const order = placeOrder(city, buyer, {
      id,
      items: [line],
      address: getDefaultAddress(buyer),
      handover: 'rider',
      bill: calculateTakeoutBill(city, buyer, city.store(goods.store), [line], 1).bill,
      remark: '放门口，别按门铃，孩子在睡觉',
    })
    pay(city, order, buyer, 'wechat')
    // The state is set after the payment, so that `pay` can't overwrite it.
    order.state = 'toReceive'
  },
]

/** One rider delivers both orders. See `sharedDeliveries`. */
export const past = [pastTakeoutOrder(24021, 1201, 2), pastTakeoutOrder(24022, 1205, 1)]
