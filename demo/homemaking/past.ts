/*
 * Replays a table of earlier service orders against a city. Each row becomes a pair of its age and
 * a function that places the order and then takes it as far as the row's state asks. Payment,
 * cancellation, returns and reviews go through their own functions instead of being written into
 * the order as finished data.
 */
import { cancel, type Order, pay } from '../city/orders.ts'
import type { PastEvent } from '../city/past.ts'
import { requestReturn } from '../orders/returns.ts'
import { addReview } from '../orders/reviews.ts'
import { getService, orderService } from './services.ts'

/**
 * A row without a state ends as done. Stars have an effect just for rows that reach the last step,
 * because unpaid, cancelled and refunding rows return earlier.
 */
interface PastServiceOrder {
  id: number
  ago: number
  buyer: number
  service: number
  num?: number
  state?: Order['state']
  /** The buyer's review. */
  stars?: number
  text?: string
}

const orders: PastServiceOrder[] = [
  { id: 18301, ago: 40, buyer: 1011, service: 18101, stars: 5, text: '两个人干了三个小时，水龙头能照见人。' },
  { id: 18302, ago: 33, buyer: 1013, service: 18101, stars: 4, text: '很干净。就是来的时候我还没起床。' },
  { id: 18303, ago: 26, buyer: 1006, service: 18101, stars: 5, text: '花店地上的青苔都没了。' },
  { id: 18304, ago: 18, buyer: 1004, service: 18101, stars: 3, text: '迟到了半小时，活是好的。' },
  { id: 18305, ago: 12, buyer: 1008, service: 18101, stars: 5, text: '烤箱后面十年的面粉，清出来了。' },
  { id: 18306, ago: 30, buyer: 1010, service: 18104, stars: 5, text: '周日晚上九点来的，十分钟修好，收了六十。' },
  { id: 18307, ago: 9, buyer: 1001, service: 18104, stars: 5, text: '顾师傅话不多，手很快。' },
  { id: 18308, ago: 21, buyer: 1001, service: 18112, num: 3, stars: 5, text: '三条裤子，听了一下午船钉巷的故事。' },
  { id: 18309, ago: 15, buyer: 1013, service: 18112, num: 2, stars: 4, text: '针脚比我妈的还细。' },
  { id: 18310, ago: 16, buyer: 1008, service: 18114, stars: 5, text: '顺路还送了一把青菜。' },
  { id: 18311, ago: 7, buyer: 1004, service: 18116, num: 5, stars: 5, text: '狗现在每天早上六点坐在门口等小满。' },
  { id: 18312, ago: 11, buyer: 1003, service: 18103, stars: 5, text: '四楼，没有电梯，没有磕碰。' },
  { id: 18313, ago: 8, buyer: 1009, service: 18106, num: 2, stars: 4, text: '水真的是黑的。' },
  { id: 18314, ago: 5, buyer: 1010, service: 18108, num: 2, stars: 5, text: '客栈的书架总算能找到书了。' },
  { id: 18315, ago: 3, buyer: 1001, service: 18101, state: 'toReview' },
  { id: 18316, ago: 2, buyer: 1001, service: 18114, state: 'cancelled' },
  { id: 18317, ago: 1, buyer: 1001, service: 18115, num: 2, state: 'toUse' },
  { id: 18318, ago: 0.6, buyer: 1013, service: 18108, state: 'toUse' },
  { id: 18319, ago: 0.5, buyer: 1001, service: 18106, state: 'refunding' },
  { id: 18320, ago: 0.2, buyer: 1001, service: 18112, state: 'unpaid' },
]

export const past = orders.map(
  ({ id, ago, buyer, service, num, state = 'done', stars, text = '' }): PastEvent => [
    ago,
    (city) => {
      const member = city.member(buyer)
      const order = orderService(city, member, getService(city, service), { id, num })
      // An unpaid row needs nothing beyond placing the order, and a cancelled one ends before pay
      // is called here.
      if (state === 'unpaid') return
      if (state === 'cancelled') return cancel(city, order, member)
      // orderService can return an order that is already paid, and such an order must not be paid
      // a second time.
      if (!order.paid) pay(city, order, member, 'wechat')
      if (state === 'refunding') {
        requestReturn(city, order, { reason: '计划有变，没时间消费', detail: '那天临时要出差。' })
        return
      }
      // Sets the final state directly, over whatever payment left behind. Order 18315 ends as
      // toReview this way, and having no stars it gets no review.
      order.state = state
      if (stars) addReview(city, order, { stars, text, pictures: [] })
    },
  ],
)
