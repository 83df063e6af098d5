import { cancel, type Order, pay } from '../city/orders.ts'
import type { PastEvent } from '../city/past.ts'
import { requestReturn } from '../orders/returns.ts'
import { addReview } from '../orders/reviews.ts'
import { getService, orderService } from './services.ts'

/** A past order of a service. With `stars`, the buyer has also reviewed it. */
const pastServiceOrder = (
  id: number,
  ago: number,
  buyer: number,
  service: number,
  num: number,
  state: Order['state'],
  ...[stars, text = '']: [stars?: number, text?: string]
): PastEvent => [
  ago,
  (city) => {
    const member = city.member(buyer)
    const order = orderService(city, member, getService(city, service), { id, num })
    if (state === 'unpaid') return
    if (state === 'cancelled') return cancel(city, order, member)
    if (!order.paid) pay(city, order, member, 'wechat')
    if (state === 'refunding') {
      requestReturn(city, order, { reason: '计划有变，没时间消费', detail: '那天临时要出差。' })
      return
    }
    order.state = state
    if (stars) addReview(city, order, { stars, text, pictures: [] })
  },
]

export const past: PastEvent[] = [
  pastServiceOrder(18301, 40, 1011, 18101, 1, 'done', 5, '两个人干了三个小时，水龙头能照见人。'),
  pastServiceOrder(18302, 33, 1013, 18101, 1, 'done', 4, '很干净。就是来的时候我还没起床。'),
  pastServiceOrder(18303, 26, 1006, 18101, 1, 'done', 5, '花店地上的青苔都没了。'),
  pastServiceOrder(18304, 18, 1004, 18101, 1, 'done', 3, '迟到了半小时，活是好的。'),
  pastServiceOrder(18305, 12, 1008, 18101, 1, 'done', 5, '烤箱后面十年的面粉，清出来了。'),
  pastServiceOrder(18306, 30, 1010, 18104, 1, 'done', 5, '周日晚上九点来的，十分钟修好，收了六十。'),
  pastServiceOrder(18307, 9, 1001, 18104, 1, 'done', 5, '顾师傅话不多，手很快。'),
  pastServiceOrder(18308, 21, 1001, 18112, 3, 'done', 5, '三条裤子，听了一下午船钉巷的故事。'),
  pastServiceOrder(18309, 15, 1013, 18112, 2, 'done', 4, '针脚比我妈的还细。'),
  pastServiceOrder(18310, 16, 1008, 18114, 1, 'done', 5, '顺路还送了一把青菜。'),
  pastServiceOrder(18311, 7, 1004, 18116, 5, 'done', 5, '狗现在每天早上六点坐在门口等小满。'),
  pastServiceOrder(18312, 11, 1003, 18103, 1, 'done', 5, '四楼，没有电梯，没有磕碰。'),
  pastServiceOrder(18313, 8, 1009, 18106, 2, 'done', 4, '水真的是黑的。'),
  pastServiceOrder(18314, 5, 1010, 18108, 2, 'done', 5, '客栈的书架总算能找到书了。'),
  pastServiceOrder(18315, 3, 1001, 18101, 1, 'toReview'),
  pastServiceOrder(18316, 2, 1001, 18114, 1, 'cancelled'),
  pastServiceOrder(18317, 1, 1001, 18115, 2, 'toUse'),
  pastServiceOrder(18318, 0.6, 1013, 18108, 1, 'toUse'),
  pastServiceOrder(18319, 0.5, 1001, 18106, 1, 'refunding'),
  pastServiceOrder(18320, 0.2, 1001, 18112, 1, 'unpaid'),
]
