import { day } from '../city/calendar.ts'
import { pay, placeOrder } from '../city/orders.ts'
import type { PastEvent } from '../city/past.ts'
import { getById } from '../city/records.ts'
import { addReview } from '../orders/reviews.ts'
import { calculateStayBill, createStayPeriod, rooms } from './rooms.ts'

/** A stay that was booked `ago` days ago, `ahead` days before the arrival. `said` is the guest's review. */
const pastStay = (
  id: number,
  ago: number,
  mid: number,
  room: number,
  ahead: number,
  nights: number,
  said?: string,
): PastEvent[] => [
  [
    ago,
    (city) => {
      const [guest, wanted] = [city.member(mid), getById(rooms(city), room, '')]
      const stay = createStayPeriod(city.now() + ahead * day, nights)
      const { bill, deposit } = calculateStayBill(city, guest, wanted, stay, 1, false)
      const order = placeOrder(city, guest, {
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
        city.schedule((ahead + nights + 1) * day, () => addReview(city, order, { stars: 5, text: said, pictures: [] }))
    },
  ],
]

export const past: PastEvent[] = [
  ...pastStay(19401, 40, 1004, 19101, 2, 2, '早上拉开窗帘，湖就在床边上。前台记得每个人的名字。'),
  ...pastStay(19402, 25, 1013, 19105, 1, 1, '灯塔的光每十二秒来一次，数着数着就睡着了。'),
  ...pastStay(19403, 12, 1001, 19105, 3, 2),
  ...pastStay(19404, 1, 1006, 19106, 1, 3),
]
