/*
 * Lets customers book times for the redemption codes of an order, and lets store staff accept,
 * refuse, call off or redeem those bookings. A booking starts as `asked` and stays open while
 * `asked` or `agreed`. Handlers read through `bookings`, which first matches open bookings to the
 * state of their codes, so don't read `kept` directly. Passing time never changes the state:
 * `isOver` compares the slot with the city's clock, and an open booking whose slot has ended
 * simply stops holding its codes and places.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { day, formatDate, minute, toTimestamp } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getOrderContact, type Order } from '../city/orders.ts'
import { getById, newId, paginate, perCity } from '../city/records.ts'
import { isStoreRunByUser, requireDuty } from '../city/staff.ts'
import { getCodes, type RedemptionCode, redeemCodes } from '../orders/codes.ts'

/** An appointment to use what a customer has bought. */
interface Booking {
  id: number
  order: number
  /** `codes`: ids of the redemption codes in this booking. `num`: how many of them are still valid. */
  codes: number[]
  num: number
  date: string
  start: string
  end: string
  remark: string
  /**
   * Only `asked` and `agreed` are open. Nothing here moves a booking out of the other four states.
   */
  state: 'asked' | 'agreed' | 'refused' | 'withdrawn' | 'called off' | 'used'
  reason?: string
}
const kept = perCity((): Booking[] => [])

/** Goods that need an appointment: a pottery lesson, a dog wash, a haircut. */
const takesTime = [203, 204, 208]

/** Besides `takesTime`, goods need a booking if their store wants some hours' notice. */
const needsBooking = (city: City, { lines: [{ goods }] }: Order) =>
  goods !== undefined && (Number(city.goods(goods).form.appointment) > 0 || takesTime.includes(goods))

const isOpen = ({ state }: Booking) => state === 'asked' || state === 'agreed'
/**
 * The end of the slot counts, not its start: a booking until 10:30 still holds its places at 10:29
 * and is over at 10:30.
 */
const isOver = (city: City, { date, end }: Booking) => toTimestamp(date, end) <= city.now()
/** Bookings that take up places. A missed booking doesn't count, so the customer can book again. */
const held = (city: City) => bookings(city).filter((one) => isOpen(one) && !isOver(city, one))
const sum = (list: Booking[]) => list.reduce((all, { num }) => all + num, 0)

/** Returns all bookings. First it updates those whose codes were returned or used. */
export function bookings(city: City) {
  for (const one of kept(city).filter(isOpen)) {
    const all = getCodes(city, city.order(one.order)).filter(({ id }) => one.codes.includes(id))
    // With three codes, one returned and one used, two are left and `num` becomes 2. When the last
    // one is used too, the booking becomes `used`.
    const left = all.filter(({ state }) => state !== 'returned')
    // This check must come first, because `every` is true for an empty list and would mark a fully
    // returned booking as used.
    if (!left.length) one.state = 'withdrawn'
    else if (left.every(({ state }) => state === 'used')) one.state = 'used'
    else one.num = left.length
  }
  // This is the stored list itself, not a copy; `addAppoint` adds to it.
  return kept(city)
}
const ofOrder = (city: City, { id }: Order) => bookings(city).filter((one) => one.order === id)
const freeCodes = (city: City, order: Order) => getCodes(city, order).filter(({ state }) => state === 'free')

/** The returned function tells how a code is booked. 1: not booked, 2: requested, 3: accepted. */
export function createBookingStateLookup(city: City) {
  // The list is read once for many lookups, so create a new lookup after bookings change.
  const all = held(city)
  return ({ id }: RedemptionCode) => {
    const booking = all.find(({ codes }) => codes.includes(id))
    // `held` contains only open bookings, so one that isn't `asked` must be `agreed`.
    return !booking ? 1 : booking.state === 'asked' ? 2 : 3
  }
}
/**
 * Codes of refused, cancelled or missed bookings count as unbooked again, because `held` leaves
 * those bookings out.
 */
const unbooked = (city: City, order: Order) => {
  const bookingOf = createBookingStateLookup(city)
  return freeCodes(city, order).filter((code) => bookingOf(code) === 1)
}

/**
 * `appointNum`: pieces that can still be booked. `alAppointFlag` 1: there are bookings. `appointstatus` 1: the order
 * shows the booking state of its codes.
 */
export function getBookingInfo(city: City, order: Order) {
  if (order.state !== 'toUse' || !needsBooking(city, order)) {
    return { appointNum: 0, alAppointFlag: 0, appointstatus: 0 }
  }
  const alAppointFlag = Number(ofOrder(city, order).length > 0)
  // With five free codes, two of them in an open booking, `appointNum` is 3.
  return { appointNum: unbooked(city, order).length, alAppointFlag, appointstatus: 1 }
}

/**
 * Start, end and places. With 0 places a slot has no limit, since `addAppoint` then skips its
 * check.
 */
const hours = [
  ['09:00', '10:30', 6],
  ['10:30', '12:00', 2],
  ['14:00', '15:30', 0],
  ['15:30', '17:00', 4],
] as const

/** Returns the slots of a day with the places left. Mondays have no slots. */
const slotsOn = (city: City, order: Order, date: string) =>
  new Date(date).getUTCDay() === 1
    ? []
    : hours.map(([startTime, endTime, places]) => {
        // Places belong to the store, so bookings for its other goods in the same slot count too.
        const taken = held(city).filter(
          (one) => one.date === date && one.start === startTime && city.order(one.order).store === order.store,
        )
        // With 6 places and bookings of 2 and 1, 3 are left. The lower bound keeps an unlimited
        // slot at 0 instead of a negative number.
        return { startTime, endTime, peoplenums: places, surnum: Math.max(0, places - sum(taken)) }
      })

/**
 * Both the buyer and the holder of an order may manage its bookings.
 */
const ownOrder = (context: ActionContext) => {
  const { mid } = requireMember(context)
  const order = context.city.order(context.fields.orderid)
  if (order.buyer !== mid && order.holder !== mid) throw new Refusal('没有找到这个订单')
  return order
}
/**
 * Sunday comes first, to match `getUTCDay`.
 */
const weekdays = '日一二三四五六'
const states: Record<Booking['state'], [status: number, tips: string, text: string]> = {
  asked: [0, '待审核', '商家会尽快确认您的预约'],
  agreed: [1, '预约成功', '请按时到店'],
  refused: [2, '预约被拒绝', '换个时间再试试'],
  withdrawn: [3, '已取消', '您取消了这次预约'],
  'called off': [4, '商家已取消', '请换个时间重新预约'],
  used: [5, '已使用', '欢迎再来'],
}

/**
 * Shown for an open booking whose slot has ended. It shares status 3 with `withdrawn`, though the
 * stored state stays as it was.
 */
const missed: (typeof states)['asked'] = [3, '已过预约时间', '可以重新预约']

/** Returns a booking. Refuses members who aren't clerks of its store. */
function atStore(context: ActionContext, id: string) {
  const booking = getById(bookings(context.city), id, '没有找到这次预约')
  // The store comes from the booking's order, not from the request, so clerks can't name another
  // store to gain access.
  const { clerk } = requireDuty(context, context.city.order(booking.order).store, 'verify')
  return { booking, clerk }
}

export default {
  order: {
    getAppointNumber(context) {
      const { city, fields } = context
      const order = ownOrder(context)
      // The seven days start tomorrow, as `ahead` 0 adds one day.
      const dayArray = [0, 1, 2, 3, 4, 5, 6].map((ahead) => {
        const date = formatDate(city.now() + (ahead + 1) * day)
        // A date without a time is read as UTC, so the weekday must be read in UTC too.
        return { date, week: `周${weekdays[new Date(date).getUTCDay()]}`, day: date.slice(5).replace('-', '.') }
      })
      return { dayArray, appointarray: slotsOn(city, order, fields.appdate || dayArray[0].date) }
    },

    addAppoint(context) {
      const { city, fields } = context
      const order = ownOrder(context)
      const num = Number(fields.num)
      // The start must match a slot exactly. Mondays have no slots, so they are refused here.
      const slot = slotsOn(city, order, fields.appdate).find(({ startTime }) => startTime === fields.appstarttime)
      if (!slot) throw new Refusal('这个时间不能预约')
      // A missing number becomes NaN and fails the first test. An order that needs no booking has
      // a maximum of 0, so any number is refused.
      if (!Number.isInteger(num) || num < 1 || num > getBookingInfo(city, order).appointNum)
        throw new Refusal('预约数量超过可预约数量')
      if (slot.peoplenums && num > slot.surnum) throw new Refusal('这个时间段约满了，请换一个')
      const { startTime: start, endTime: end } = slot
      const id = newId(bookings(city))
      // The check above makes sure that there are at least `num` unbooked codes to take.
      const booking: Booking = {
        id,
        order: order.id,
        codes: unbooked(city, order)
          .slice(0, num)
          .map((code) => code.id),
        num,
        date: fields.appdate,
        start,
        end,
        remark: fields.remark ?? '',
        state: 'asked',
      }
      bookings(city).push(booking)
      // A store that no user runs accepts bookings automatically.
      city.schedule(minute, () => {
        // The state is checked again because the customer may have withdrawn within that minute.
        if (booking.state === 'asked' && !isStoreRunByUser(city, order.store)) booking.state = 'agreed'
      })
      return new Success('预约成功，等待商家确认', { status: 1 })
    },

    appointDetail(context) {
      const { city } = context
      const order = ownOrder(context)
      const { name, hours: storehours, mobile, address, lat, lng } = city.store(order.store)
      const [line] = order.lines
      return {
        goods: { logo: line.picture, name: line.name, optionName: line.option },
        merchant: { storename: name, storehours, mobile, address, lat: String(lat), lng: String(lng) },
        applist: ofOrder(city, order)
          .toReversed()
          .map((one) => {
            const { id, date, start, end, num, remark, state, reason } = one
            // A reason given by the store replaces the standard text below.
            const [status, statusTips, text] = isOpen(one) && isOver(city, one) ? missed : states[state]
            return {
              id,
              status,
              statusTips,
              statusText: reason || text,
              date,
              starttime: start,
              endtime: end,
              num,
              remark,
            }
          }),
      }
    },

    cancelAppoint(context) {
      const { channel, appointid } = context.fields
      const booking = getById(bookings(context.city), appointid, '没有找到这次预约')
      // Channel '4' is the store's side and needs the duty to verify. Otherwise the order id is
      // replaced by the booking's own, so that `ownOrder` checks the right order.
      if (channel === '4') atStore(context, appointid)
      else ownOrder({ ...context, fields: { orderid: String(booking.order) } })
      // Customers can withdraw only while the store hasn't answered. The store can also call off a
      // booking that it has accepted.
      if (!isOpen(booking) || (channel !== '4' && booking.state !== 'asked')) throw new Refusal('这次预约不能取消了')
      booking.state = channel === '4' ? 'called off' : 'withdrawn'
      return new Success('取消成功')
    },

    appointList(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.sid, 'verify')
      // Any other status gives undefined, and the list then shows bookings in every state.
      const wanted = { 5: 'asked', 1: 'agreed', 2: 'refused' }[fields.status]
      // `filter` makes a new list, so reversing it leaves the stored order alone.
      const found = bookings(city)
        .filter((one) => city.order(one.order).store === store.id && (!wanted || one.state === wanted))
        .reverse()
      const { rows, pages } = paginate(found, fields.page)
      return {
        list: rows.map((one) => {
          const order = city.order(one.order)
          const [line] = order.lines
          const { name: username, mobile } = getOrderContact(city, order)
          // Both flags are 1 only for `agreed`, the state that `hexiaoAppoint` requires.
          return {
            id: one.id,
            orderno: order.number,
            status: String(states[one.state][0]),
            goodsLogo: line.picture,
            goodsName: line.name,
            optionName: line.option,
            num: one.num,
            username,
            mobile,
            date: one.date,
            starttime: one.start,
            endtime: one.end,
            remark: one.remark,
            hexiaoflag: one.state === 'agreed' ? 1 : 0,
            cancelflag: one.state === 'agreed' ? 1 : 0,
          }
        }),
        pagetotal: pages,
      }
    },

    examineAppoint(context) {
      const { booking } = atStore(context, context.fields.id)
      if (booking.state !== 'asked') throw new Refusal('这次预约已经处理过了')
      // Any value except '1' refuses the booking.
      booking.state = context.fields.examine === '1' ? 'agreed' : 'refused'
      booking.reason = context.fields.reason
      return new Success('操作成功')
    },

    hexiaoAppoint(context) {
      const { booking, clerk } = atStore(context, context.fields.id)
      if (booking.state !== 'agreed') throw new Refusal('这次预约不能核销')
      const order = context.city.order(booking.order)
      // Codes that were used separately are skipped: if a booking has codes 4, 5 and 6 and 5 is
      // used, this gives '4' and '6'.
      const ids = freeCodes(context.city, order).flatMap(({ id }) => (booking.codes.includes(id) ? String(id) : []))
      redeemCodes(context.city, order, ids, clerk.mid, 1)
      booking.state = 'used'
      return new Success('核销成功')
    },
  },
} satisfies Actions
