import { day, formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getOrderHolder, type Order } from '../city/orders.ts'
import { newId, perCity } from '../city/records.ts'

/** A buyer's review of an order. It is shown with the goods and with the store. */
export interface Review {
  id: number
  mid: number
  /** 0 if a member did the work, not a store. `worker` is that member. */
  store: number
  worker?: number
  goods?: number
  /** Only for home services. */
  service?: number
  /** Only for hotels: the room, and the day of arrival. */
  room?: { name: string; since: number }
  stars: number
  text: string
  pictures: string[]
  time: number
  reply?: string
  /** The store has hidden the review from other customers. */
  hidden?: boolean
}

type Row = [
  mid: number,
  store: number,
  goods: number,
  ago: number,
  stars: number,
  text: string,
  reply?: string,
  picture?: string,
]
const found: Row[] = [
  [1001, 9, 202, 34, 5, '推开窗就是灯塔，狗比我先上床。早上老板送了两只刚蒸的海胆。', '下次来给它留靠窗的垫子。'],
  [1004, 16, 108, 27, 5, '最后那声汽笛响的时候，旁边的大叔哭了，我也是。'],
  [1008, 18, 205, 19, 4, '场地新，灯不晃眼。周五晚上停车难，骑车来更好。', '周五可以停对面菜场，报球馆名字免两小时。'],
  [1006, 1, 101, 15, 5, '鳝片是真的脆。七点半之前去不用排队。'],
  [1011, 1, 101, 8, 4, '面很好，就是周伯不肯说浇头放了什么。', '放了四十年。'],
  [
    1004,
    1,
    1201,
    12,
    5,
    '送到的时候汤还烫嘴，面和汤分开装的，一点没坨。',
    '趁热吃，香菜在小袋里。',
    'steaming-bowl_leafy-green',
  ],
  [1011, 20, 1211, 3, 5, '切得整齐，冰袋还没化。', '天热都会多放一袋。', 'grapes_melon_kiwi-fruit'],
  [1006, 29001, 29104, 2, 5, '凌晨两点，整条街就它亮着。', '我们亮到六点。', 'steaming-bowl_onion'],
  [1006, 3, 102, 6, 5, '坐到天黑也没人赶，续了三次水，走的时候还给装了两块没吃完的点心。'],
  [1009, 2, 306, 4, 5, '写了“雨天、外婆、远方”，收到一本讲渡船的小说，扉页夹着张手写的便条。'],
  [1013, 2, 306, 1, 2, '三本里有一本是我去年在这里买过的，封面还折了角。'],
]

export const reviews = perCity(({ founded }): Review[] =>
  found.map(([mid, store, goods, ago, stars, text, reply, picture], at) => ({
    id: 24201 + at,
    mid,
    store,
    goods,
    stars,
    text,
    pictures: picture ? [`/pictures/goods/${picture}.png`] : [],
    time: founded - ago * day,
    reply,
  })),
)

/** The reviews that everybody can read, newest first. */
export const getReviews = (city: City, of: Partial<Pick<Review, 'store' | 'worker' | 'goods' | 'service'>>) =>
  reviews(city)
    .filter((one) => !one.hidden && Object.entries(of).every(([key, id]) => !id || one[key as keyof typeof of] === id))
    .sort((one, other) => other.time - one.time)

export function serializeReview(city: City, { mid, time, stars, text, pictures, reply }: Review) {
  const { avatar, nickname } = city.member(mid)
  return {
    headimg: avatar,
    nickname,
    createtime: Math.floor(time / 1000),
    datetime: formatDateTime(time),
    star: stars,
    text,
    pic: pictures,
    replytextone: reply ?? '',
    replypicone: [],
  }
}

export function addReview(city: City, order: Order, said: Pick<Review, 'stars' | 'text' | 'pictures'>) {
  const { store = 0, worker, lines, plugin, about, stay } = order
  const service = plugin === 'housekeep' ? about : undefined
  const of = { store, worker, goods: lines[0].goods, service, room: stay && { name: lines[0].name, since: stay.start } }
  reviews(city).push({ id: newId(reviews(city)), mid: getOrderHolder(order), ...of, time: city.now(), ...said })
  order.state = 'done'
}
