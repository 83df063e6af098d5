import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import { hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { cancel, endStay, place, whenPaid } from '../city/orders.ts'
import { byId } from '../city/records.ts'
import { codesOf, stillUsable, useCodes } from '../orders/codes.ts'
import { fullReductions } from '../orders/terms.ts'
import { keepPrice, orderOnce, tell } from '../orders/told.ts'
import { shownRoom } from './finding.ts'
import { billFor, freeRooms, periodOf, type Room, rooms, takenIn } from './rooms.ts'
import { cancelTerms } from './stay.ts'

/** What somebody wants to book, and what it costs; refused when there aren't so many rooms. */
function wishOf(ask: Ask) {
  const { city, fields } = ask
  const guest = signedIn(ask)
  const room = byId(rooms(city), fields.id, '没有找到这个房间')
  if (!room.on) throw new Refusal('这个房间已经下架了')
  const period = periodOf(city, room, fields)
  const num = Number(fields.num ?? 1)
  if (!Number.isInteger(num) || num < 1) throw new Refusal('预定数量最低1间')
  const priced = billFor(city, guest, room, period, num, fields.creditstatus === '1')
  // What the guest hasn't paid for yet gives way to what they want now.
  const taken = takenIn(city, room, period)
  const given = taken.filter(({ buyer, state }) => buyer === guest.mid && state === 'unpaid')
  const left = freeRooms(room, period, taken)
  const free = freeRooms(
    room,
    period,
    taken.filter((order) => !given.includes(order)),
  )
  return { city, guest, room, period, num, free, given: num > left ? given : [], ...priced }
}

const priceOf = ({ id, price, deposit }: Room) => [`room ${id}`, price + deposit] as const

function amounts({ city, guest, room, num, units, deposit, bill }: ReturnType<typeof wishOf>) {
  tell(city, guest, ...priceOf(room))
  const line = (title: string, money: number, count = 0, symbol = 0) => ({
    title,
    num: count,
    symbol,
    money: money.toFixed(2),
  })
  return {
    allmoney: bill.total.toFixed(2),
    detailed: [
      line(`房费（${units}${room.kind === 3 ? '小时' : '晚'}）`, room.price * units, num),
      ...(deposit ? [line('押金', room.deposit, num)] : []),
      ...(bill.fullOff ? [line('满减', bill.fullOff, 0, 1)] : []),
      ...(bill.pointsOff ? [line('积分抵扣', bill.pointsOff, 0, 1)] : []),
    ],
  }
}

/** Once a guest has left, the deposit goes back, and there is only something to say about it. */
whenPaid('hotel', (order, city) => {
  const { stay, store } = order
  if (!stay) return
  const leave = (city: City) => {
    const free = codesOf(city, order).filter(({ state }) => state === 'free')
    if (order.state === 'toUse' && free.length)
      useCodes(
        city,
        order,
        free.map(({ id }) => String(id)),
        city.store(store).owner,
        1,
      )
    endStay(city, order)
  }
  city.later(stay.end - city.now(), () => leave(city))
})

export default {
  hotel: {
    submitOrder(ask) {
      const wish = wishOf(ask)
      const { city, room, free, guest, points } = wish
      const { name: storename } = city.store(room.store)
      const reduction = fullReductions[room.store]
      return {
        setinfo: {
          tip_desc: `${room.kind === 3 ? '' : '14:00 后入住，12:00 前离店。\n'}入住请带身份证。`,
          cancel_desc: cancelTerms(room.kind),
          agreement: '<p>房间为您整晚保留。到店时请出示订单。</p><p>押金在退房时原路退回。</p>',
        },
        roominfo: { ...shownRoom(room), storename, roomnum: String(free) },
        disInfo: {
          ...amounts(wish),
          discountInfo: {
            creditdiscount: points / 100,
            allcredit: guest.points,
            ...(reduction && {
              fullreduce: {
                title: reduction.title,
                detail: reduction.tiers.map(([full_money, cut_money]) => ({ full_money, cut_money })),
              },
            }),
          },
        },
        member: { name: guest.nickname, mobile: guest.mobile },
      }
    },

    calculationDetails: (ask) => amounts(wishOf(ask)),

    createOrder(ask) {
      const order = orderOnce(ask, () => {
        const { city, guest, room, period, num, free, given, bill, deposit } = wishOf(ask)
        if (num > free) throw new Refusal(free ? `这几天只剩 ${free} 间了` : '这几天已经订满了，换个日子看看')
        keepPrice(city, guest, ...priceOf(room))
        const { thname: name, thmobile: mobile, remark } = ask.fields
        if (!name || !mobile) throw new Refusal('请填写住客姓名和电话')
        for (const order of given) cancel(city, order, guest)
        return place(city, guest, {
          plugin: 'hotel',
          about: room.id,
          store: room.store,
          subject: room.name,
          picture: room.picture || city.store(room.store).logo,
          price: bill.goods,
          num,
          bill,
          handover: 'store',
          contact: { name, mobile },
          remark,
          stay: { ...period, kind: room.kind, deposit },
          // Others want it, too.
          patience: hour / 2,
          available(order) {
            byId(rooms(city), room.id, '这个房间已经没有了')
            stillUsable(city)(order)
          },
        })
      })
      return { status: 1, orderid: order.id }
    },
  },
} satisfies Actions
