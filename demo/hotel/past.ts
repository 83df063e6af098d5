/*
 * Turns a short list of earlier stays into events that replay them, so a city starts with hotel
 * orders and reviews. Each event books and pays through the same functions as a real order, so
 * bills and later steps follow the current rules.
 */
import { day } from '../city/calendar.ts'
import { pay, placeOrder } from '../city/orders.ts'
import type { PastEvent } from '../city/past.ts'
import { getById } from '../city/records.ts'
import { addReview } from '../orders/reviews.ts'
import { calculateStayBill, createStayPeriod, rooms } from './rooms.ts'

/** A stay that was booked `ago` days ago, `ahead` days before the arrival. */
interface PastStay {
  id: number
  ago: number
  guest: number
  room: number
  ahead: number
  nights?: number
  review?: string
}

const stays: PastStay[] = [
  {
    id: 19401,
    ago: 40,
    guest: 1004,
    room: 19101,
    ahead: 2,
    nights: 2,
    review: '早上拉开窗帘，湖就在床边上。前台记得每个人的名字。',
  },
  { id: 19402, ago: 25, guest: 1013, room: 19105, ahead: 1, review: '灯塔的光每十二秒来一次，数着数着就睡着了。' },
  { id: 19403, ago: 12, guest: 1001, room: 19105, ahead: 3, nights: 2 },
  { id: 19404, ago: 1, guest: 1006, room: 19106, ahead: 1, nights: 3 },
]

export const past = stays.map(
  ({ id, ago, ahead, nights = 1, review, ...row }): PastEvent => [
    ago,
    (city) => {
      // `city.now()` below is the time of the booking being replayed, so the arrival is counted
      // from there.
      const [guest, room] = [city.member(row.guest), getById(rooms(city), row.room, '')]
      const stay = createStayPeriod(city.now() + ahead * day, nights)
      const { bill, deposit } = calculateStayBill(city, guest, room, stay, 1, false)
      const order = placeOrder(city, guest, {
        id,
        plugin: 'hotel',
        about: room.id,
        store: room.store,
        subject: room.name,
        picture: room.picture,
        price: bill.goods,
        bill,
        handover: 'store',
        contact: { name: guest.nickname, mobile: guest.mobile },
        remark: '下午到',
        stay: { ...stay, kind: room.kind, deposit },
      })
      pay(city, order, guest, 'wechat')
      if (!review) return
      // Leaves a day after check-out, when the codes have been redeemed. Stay 19401 is reviewed 2
      // + 2 + 1 = 5 days after booking.
      city.schedule((ahead + nights + 1) * day, () => addReview(city, order, { stars: 5, text: review, pictures: [] }))
    },
  ],
)
