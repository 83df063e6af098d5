import { day } from '../city/calendar.ts'
import { pay, place } from '../city/orders.ts'
import type { Past } from '../city/past.ts'
import { byId } from '../city/records.ts'
import { review } from '../orders/reviews.ts'
import { billFor, overnight, rooms } from './rooms.ts'

/** Somebody booked a room some days ahead, for so many nights. */
const booked = (
  id: number,
  ago: number,
  mid: number,
  room: number,
  ahead: number,
  nights: number,
  said?: string,
): Past[] => [
  [
    ago,
    (city) => {
      const [guest, wanted] = [city.member(mid), byId(rooms(city), room, '')]
      const stay = overnight(city.now() + ahead * day, nights)
      const { bill, deposit } = billFor(city, guest, wanted, stay, 1, false)
      const order = place(city, guest, {
        id,
        plugin: 'hotel',
        about: room,
        store: wanted.store,
        subject: wanted.name,
        picture: wanted.picture,
        price: bill.goods,
        bill,
        handover: 'store',
        contact: { name: guest.nickname, mobile: guest.mobile },
        remark: '下午到',
        stay: { ...stay, kind: wanted.kind, deposit },
      })
      pay(city, order, guest, 'wechat')
      if (said)
        city.later((ahead + nights + 1) * day, () => review(city, order, { stars: 5, text: said, pictures: [] }))
    },
  ],
]

export const past: Past[] = [
  ...booked(19401, 40, 1004, 19101, 2, 2, '早上拉开窗帘，湖就在床边上。前台记得每个人的名字。'),
  ...booked(19402, 25, 1013, 19105, 1, 1, '灯塔的光每十二秒来一次，数着数着就睡着了。'),
  ...booked(19403, 12, 1001, 19105, 3, 2),
  ...booked(19404, 1, 1006, 19106, 1, 3),
]
