/*
 * Builds the city's order history as events, each a pair of an age and a function that changes the
 * city. Most come from `pastOrder`; refund requests and one order with a red packet use the same
 * functions as live orders. Events refer to each other by order id, so an order has to exist
 * before a return or a group member names it. The array itself isn't sorted by age.
 */
import { pay } from '../city/orders.ts'
import { type PastEvent, pastOrder } from '../city/past.ts'
import { orderPurchase } from './buy.ts'
import { getCodes } from './codes.ts'
import { decideReturn, requestReturn } from './returns.ts'

/** A request for a refund. `answer` is the store's decision, if there is one. */
const pastReturn = (ago: number, id: number, reason: string, detail: string, answer?: boolean): PastEvent => [
  ago,
  (city) => {
    // Looked up when the event runs, because the order doesn't exist yet while the array is built.
    // The return therefore needs a smaller `ago` than its order: 24014 is bought at 7 and returned
    // at 6.
    const order = city.order(id)
    // Passes all codes of the order, so the request covers the whole order.
    const request = requestReturn(city, order, { codes: getCodes(city, order).map(({ text }) => text), reason, detail })
    // `false` is a refusal, as for 24014, while a missing answer leaves the request open, as for
    // 24016. A plain truth test would mix up the two.
    if (answer !== undefined) decideReturn(city, request, answer)
  },
]

/**
 * `group` holds the id of the order whose group is joined. That order has the same goods and a
 * larger `ago`: 5009 (4.2) joins 5008 (5), both for goods 306.
 */
export const past: PastEvent[] = [
  pastOrder({ id: 5001, ago: 36, buyer: 1001, goods: 202, way: 'balance', state: 'done' }),
  pastOrder({ id: 5002, ago: 29, buyer: 1004, goods: 108, num: 2, way: 'wechat', state: 'done' }),
  pastOrder({ id: 5003, ago: 21, buyer: 1008, goods: 205, num: 2, way: 'wechat', state: 'done' }),
  pastOrder({ id: 5004, ago: 17, buyer: 1001, goods: 303, way: 'wechat', state: 'toReview' }),
  pastOrder({ id: 5005, ago: 14, buyer: 1006, goods: 206, way: 'wechat', state: 'toReview' }),
  pastOrder({ id: 5006, ago: 9, buyer: 1001, goods: 802, way: 'wechat', state: 'toReceive' }),
  pastOrder({ id: 5007, ago: 6, buyer: 1006, goods: 1207, way: 'balance', state: 'done' }),
  pastOrder({ id: 5008, ago: 5, buyer: 1004, goods: 306, way: 'wechat', state: 'toReceive' }),
  pastOrder({ id: 5009, ago: 4.2, buyer: 1013, goods: 306, way: 'wechat', state: 'toSend', group: 5008 }),
  pastOrder({ id: 5010, ago: 3, buyer: 1001, goods: 101, num: 2, way: 'balance', state: 'toUse' }),
  pastOrder({ id: 5011, ago: 3, buyer: 1009, goods: 306, way: 'balance', state: 'toSend' }),
  pastOrder({ id: 5012, ago: 2, buyer: 1001, goods: 302, way: 'wechat', state: 'toSend' }),
  pastOrder({ id: 5013, ago: 1, buyer: 1003, goods: 902, way: 'balance', state: 'toUse' }),
  pastOrder({ id: 5014, ago: 1, buyer: 1001, goods: 201 }),
  [
    0.8,
    (city) => {
      // Written out in full because this order uses a red packet and has a contact.
      const [buyer, goods] = [city.member(1001), city.goods(102)]
      const contact = { name: buyer.nickname, mobile: buyer.mobile }
      // Red packet 24106 belongs to this buyer and takes 10 yuan off orders of at least 50. A
      // valid order that names it makes its state `used`.
      const order = orderPurchase(city, buyer, { goods, num: 1, packet: 24106 }, { id: 24001, contact })
      pay(city, order, buyer, 'wechat')
    },
  ],
  // Orders of other members in the same groups.
  pastOrder({ id: 24017, ago: 16.8, buyer: 1006, goods: 303, way: 'wechat', state: 'done', group: 5004 }),
  pastOrder({ id: 24018, ago: 2.7, buyer: 1011, goods: 306, way: 'wechat', state: 'toSend', group: 5011 }),
  pastOrder({ id: 24019, ago: 1.9, buyer: 1014, goods: 302, way: 'wechat', state: 'toSend', group: 5012 }),
  // Orders in the remaining states.
  pastOrder({ id: 24011, ago: 70, buyer: 1001, goods: 503, way: 'wechat', state: 'expired' }),
  pastOrder({ id: 24012, ago: 25, buyer: 1001, goods: 208, way: 'wechat', state: 'refunded' }),
  pastOrder({ id: 24013, ago: 12, buyer: 1001, goods: 209, state: 'cancelled' }),
  pastOrder({ id: 24014, ago: 7, buyer: 1001, goods: 110, way: 'wechat' }),
  pastOrder({ id: 24015, ago: 5, buyer: 1001, goods: 204, way: 'wechat', state: 'toRefund' }),
  pastOrder({ id: 24016, ago: 1.5, buyer: 1001, goods: 109, way: 'wechat' }),
  pastReturn(6, 24014, '预约不上', '连着三天都说没有空位。', false),
  pastReturn(0.2, 24016, '买多了/买错了', '点错了，本来想买热的。'),
  pastOrder({ id: 5015, ago: 0.5, buyer: 1001, goods: 401 }),
  // Today's lunch orders.
  pastOrder({ id: 24031, ago: 0.05, buyer: 1013, goods: 101, way: 'wechat', state: 'toUse' }),
  pastOrder({ id: 24032, ago: 0.02, buyer: 1011, goods: 101, num: 2, way: 'wechat', state: 'toUse' }),
  pastOrder({ id: 24033, ago: 0.004, buyer: 1012, goods: 101, way: 'wechat', state: 'toUse' }),
  pastOrder({ id: 5016, ago: 0.01, buyer: 1004, goods: 102 }),
]
