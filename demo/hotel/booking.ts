/*
 * Prices and places hotel bookings, and closes the stay once it is over. `submitOrder`,
 * `calculationDetails` and `createOrder` all go through `parseBooking`, so the preview and the
 * final order follow the same rules for dates, rooms and points. `amounts` remembers the price it
 * showed, and `createOrder` checks against it before placing the order. After payment, a handler
 * waits for the end of the stay to redeem codes and refund the deposit.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { cancel, onOrderPaid, placeOrder, pointsPerYuan, refundDeposit } from '../city/orders.ts'
import { getById } from '../city/records.ts'
import { createExpiryCheck, getCodes, redeemCodes } from '../orders/codes.ts'
import { checkQuotedPrice, orderOnce, rememberQuotedPrice } from '../orders/quotedPrices.ts'
import { spendingDiscounts } from '../orders/terms.ts'
import { calculateStayBill, countFreeRooms, getOverlappingOrders, parseStayPeriod, type Room, rooms } from './rooms.ts'
import { serializeRoom } from './search.ts'
import { getCancelTerms } from './stay.ts'

/** Reads the requested booking, and calculates its price. */
function parseBooking(context: ActionContext) {
  const { city, fields } = context
  const guest = requireMember(context)
  const room = getById(rooms(city), fields.id, '没有找到这个房间')
  if (!room.on) throw new Refusal('这个房间已经下架了')
  const period = parseStayPeriod(city, room, fields)
  const num = Number(fields.num ?? 1)
  // Rejects 0, negative numbers, fractions such as 1.5 and text, which `Number` turns into NaN.
  if (!Number.isInteger(num) || num < 1) throw new Refusal('预定数量最低1间')
  const priced = calculateStayBill(city, guest, room, period, num, fields.creditstatus === '1')
  // If too few rooms are left, the guest's own unpaid orders are cancelled for the new one.
  const taken = getOverlappingOrders(city, room, period)
  const given = taken.filter(({ buyer, state }) => buyer === guest.mid && state === 'unpaid')
  // `left` counts the guest's own unpaid orders as taken, while `free` does not. If the only room
  // is held by such an order, `left` is 0 and `free` is 1.
  const left = countFreeRooms(room, period, taken)
  const free = countFreeRooms(
    room,
    period,
    taken.filter((order) => !given.includes(order)),
  )
  // The guest's unpaid orders are given up only when needed. With 3 rooms left and 2 wanted,
  // `given` is empty and they stay.
  return { city, guest, room, period, num, free, given: num > left ? given : [], ...priced }
}

/**
 * Used for both remembering and checking, so key and amount always match. A room at 468 with a
 * deposit of 200 gives 668, whatever the number of nights or rooms.
 */
const priceOf = ({ id, price, deposit }: Room) => [`room ${id}`, price + deposit] as const

function amounts({ city, guest, room, num, units, deposit, bill }: ReturnType<typeof parseBooking>) {
  rememberQuotedPrice(city, guest, ...priceOf(room))
  // `symbol` is 1 on the lines that reduce the total, and 0 on the charges.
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

/** At the end of the stay, redeem the guest's codes, so that a review can be written, and refund the deposit. */
onOrderPaid('hotel', (order, city) => {
  const { stay, store } = order
  if (!stay) return
  const leave = (city: City) => {
    // Codes that are no longer free, for example because they were redeemed during the stay, are
    // left out. Without any free code the redemption is skipped, but the deposit refund still
    // runs.
    const free = getCodes(city, order).filter(({ state }) => state === 'free')
    if (order.state === 'toUse' && free.length)
      redeemCodes(
        city,
        order,
        free.map(({ id }) => String(id)),
        city.store(store).owner,
        1,
      )
    refundDeposit(city, order)
  }
  // `schedule` takes a delay, not a moment, so the current time is subtracted from the end of the
  // stay.
  city.schedule(stay.end - city.now(), () => leave(city))
})

export default {
  hotel: {
    submitOrder(context) {
      const wish = parseBooking(context)
      const { city, room, free, guest, points } = wish
      const { name: storename } = city.store(room.store)
      // Undefined for a hotel without spending discounts, in which case `fullreduce` is left out
      // below.
      const reduction = spendingDiscounts[room.store]
      return {
        setinfo: {
          tip_desc: `${room.kind === 3 ? '' : '14:00 后入住，12:00 前离店。\n'}入住请带身份证。`,
          cancel_desc: getCancelTerms(room.kind),
          agreement: '<p>房间为您整晚保留。到店时请出示订单。</p><p>押金在退房时原路退回。</p>',
        },
        roominfo: { ...serializeRoom(room), storename, roomnum: String(free) },
        disInfo: {
          ...amounts(wish),
          discountInfo: {
            creditdiscount: points / pointsPerYuan,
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

    calculationDetails: (context) => amounts(parseBooking(context)),

    createOrder(context) {
      const order = orderOnce(context, () => {
        // Parses everything again instead of relying on the preview, since rooms and points may
        // have changed since then.
        const { city, guest, room, period, num, free, given, bill, deposit } = parseBooking(context)
        if (num > free) throw new Refusal(free ? `这几天只剩 ${free} 间了` : '这几天已经订满了，换个日子看看')
        checkQuotedPrice(city, guest, ...priceOf(room))
        const { thname: name, thmobile: mobile, remark } = context.fields
        if (!name || !mobile) throw new Refusal('请填写住客姓名和电话')
        // Cancelling comes after the checks above, so a booking refused by them costs the guest no
        // earlier order. It comes before `placeOrder`, so that the rooms are free for the new
        // order.
        for (const order of given) cancel(city, order, guest)
        return placeOrder(city, guest, {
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
          // An unpaid order keeps the room from other guests, so it expires after half an hour.
          paymentTimeout: hour / 2,
          available(order) {
            getById(rooms(city), room.id, '这个房间已经没有了')
            createExpiryCheck(city)(order)
          },
        })
      })
      return { status: 1, orderid: order.id }
    },
  },
} satisfies Actions
