import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { credit, type Purse } from '../city/money.ts'
import { type Order, pay, place, type Way } from '../city/orders.ts'

/** Money that members have put into their balance, and points that they have earned: days ago, who, how much, what for. */
const deposits: [ago: number, mid: number, amount: number, text: string, kind?: Purse][] = [
  [95, 1001, 300, '余额充值'],
  [95, 1001, 30, '充值赠送'],
  [62, 1001, 500, '新会员礼包', 'points'],
  [41, 1001, 200, '余额充值'],
  [10, 1001, 200, '余额充值'],
  [12, 1001, 860, '连续签到 30 天', 'points'],
  [2, 1001, 20, '今日签到', 'points'],
  [8, 1001, 25, '满意度调查答谢', 'vouchers'],
  [80, 1004, 500, '余额充值'],
  [30, 1004, 640, '连续签到 21 天', 'points'],
  [66, 1013, 300, '余额充值'],
  [20, 1013, 1250, '累计签到', 'points'],
  [50, 1011, 200, '余额充值'],
  [44, 1006, 100, '余额充值'],
  [38, 1009, 100, '余额充值'],
  [25, 1003, 200, '余额充值'],
]

/** What members have ordered: days ago, who, which goods, how many, how paid, and how far the order has come since. */
const orders: [ago: number, mid: number, goods: number, num: number, way?: Way, state?: Order['state']][] = [
  [36, 1001, 202, 1, 'balance', 'done'],
  [29, 1004, 108, 2, 'wechat', 'done'],
  [21, 1013, 205, 2, 'balance', 'done'],
  [17, 1001, 303, 1, 'wechat', 'toReview'],
  [14, 1011, 206, 1, 'balance', 'toReview'],
  [9, 1001, 802, 1, 'wechat', 'toReceive'],
  [6, 1006, 1207, 1, 'balance', 'done'],
  [5, 1004, 306, 1, 'wechat', 'toReceive'],
  [4, 1013, 306, 1, 'wechat', 'toSend'],
  [3, 1001, 101, 2, 'balance', 'toUse'],
  [3, 1009, 306, 1, 'balance', 'toSend'],
  [2, 1001, 302, 1, 'wechat', 'toSend'],
  [1, 1003, 902, 1, 'balance', 'toUse'],
  [1, 1001, 201, 1],
  [0.5, 1001, 401, 1],
  [0.01, 1004, 102, 1],
]

/** Lets the past happen, so that balances, sales, stock and lists of orders agree from the start. */
export function rememberPast(city: City) {
  const { now } = city
  const at = (ago: number, happen: () => void) => ({ time: now() - ago * day, happen })
  const events = [
    ...deposits.map(([ago, mid, amount, text, kind]) =>
      at(ago, () => credit(city.member(mid), amount, text, city.now(), kind)),
    ),
    ...orders.map(([ago, mid, id, num, way, state]) =>
      at(ago, () => {
        const [buyer, goods] = [city.member(mid), city.goods(id)]
        const options = goods.specs.map((spec) => spec.options[0].id)
        const address = goods.sent ? buyer.addresses[0] : undefined
        const order = place(city, buyer, { items: [{ goods, num, options }], address })
        if (way) pay(city, order, buyer, way)
        if (state) order.state = state
      }),
    ),
  ]
  for (const { time, happen } of events.sort((one, other) => one.time - other.time)) {
    city.now = () => time
    happen()
  }
  city.now = now
}
