import { day, formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getOrderHolder, type Order } from '../city/orders.ts'
import { newId, perCity } from '../city/records.ts'
import { firstReviews } from './firstReviews.ts'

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

export const reviews = perCity(({ founded }): Review[] =>
  firstReviews.map(({ ago, picture, ...row }, at) => ({
    ...row,
    id: 24201 + at,
    pictures: picture ? [`/pictures/goods/${picture}.png`] : [],
    time: founded - ago * day,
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
