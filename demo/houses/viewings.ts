/*
 * Handles bookings to view homes, from the request to the publisher's answer or the member's
 * cancellation. Bookings live in one array per city, newest first, and refer to homes by id. Only
 * a waiting booking whose time is still ahead can be answered or cancelled, and `waiting` enforces
 * this for both actions. Whether a booking has expired is worked out by `statusOf` whenever it is
 * needed.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { getById, newId, paginate, perCity } from '../city/records.ts'
import { requireDuty } from '../city/staff.ts'
import { getListing, listings } from './data.ts'
import { createFirstViewings } from './firstViewings.ts'

/** A booking to view a home. */
export interface Viewing {
  id: number
  member: number
  house: number
  name: string
  mobile: string
  note: string
  /** In ms. */
  time: number
  /**
   * An expired booking stays 'waiting' here, so use `statusOf` to learn whether it is still open.
   */
  state: 'waiting' | 'agreed' | 'refused'
  reason: string
}

const viewings = perCity(createFirstViewings)

/**
 * Only unanswered bookings expire: one for yesterday gives '4' if waiting, but still '2' if
 * agreed.
 */
const statusOf = ({ state, time }: Viewing, now: number) =>
  state === 'waiting' && time < now ? '4' : { waiting: '1', agreed: '2', refused: '3' }[state]

const viewingRow = (city: City, viewing: Viewing) => {
  // Uses `find` so that a booking whose home is gone still gets a row, with a substitute title, an
  // empty picture and type '3'.
  const home = listings(city).find(({ id }) => id === viewing.house)
  const { cover_image = '', title = '房源已下架', average_price, rent } = home?.form ?? {}
  return {
    id: viewing.id,
    user_id: viewing.member,
    avatar: city.member(viewing.member).avatar,
    username: viewing.name,
    mobile: viewing.mobile,
    status: statusOf(viewing, city.now()),
    type: String(home?.kind ?? 3),
    house_id: viewing.house,
    house: { cover_image, title, average_price, rent },
    appointment_time: Math.floor(viewing.time / 1000),
    remake: viewing.note,
    reason: viewing.reason || null,
  }
}

/** Returns a booking that can still be answered. */
function waiting({ city, fields }: ActionContext) {
  const viewing = getById(viewings(city), fields.id, '没有找到这条预约')
  // Rejects expired bookings as well as answered ones, since '1' means waiting with the time not
  // yet past.
  if (statusOf(viewing, city.now()) !== '1') throw new Refusal('这条预约已经处理过了')
  return viewing
}

export default {
  house: {
    submitMakeAppointment(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      const { id: house, state } = getListing(city, fields.house_id)
      if (state !== 'on') throw new Refusal('房源不存在或已下架')
      const time = Number(fields.appointment_time)
      if (!fields.username || !/^1\d{10}$/.test(fields.mobile ?? '')) throw new Refusal('请填写姓名和正确的手机号')
      // Written as a negation so that NaN, from a missing or malformed time, is refused too. The
      // time is expected in ms, although `viewingRow` returns seconds.
      if (!(time > city.now())) throw new Refusal('请选择以后的时间')
      const all = viewings(city)
      // Only an open booking blocks another for the same home; after an expiry or a refusal the
      // member can book again.
      if (all.some((one) => one.member === mid && one.house === house && statusOf(one, city.now()) === '1')) {
        throw new Refusal('您已经预约过这套房源，请等待商家确认')
      }
      const said = { name: fields.username, mobile: fields.mobile, note: fields.remake ?? '' }
      all.unshift({ ...said, id: newId(all), member: mid, house, time, state: 'waiting', reason: '' })
    },

    myMakeAppointment(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // 0 selects the member's own bookings. With a store id, the caller must have the 'look' duty
      // there and sees the bookings for that store's homes.
      const store = fields.storeid ? requireDuty(context, fields.storeid, 'look').store.id : 0
      const storeOf = (house: number) => listings(city).find(({ id }) => id === house)?.store
      const own = viewings(city).filter((one) => (store ? storeOf(one.house) === store : one.member === mid))
      const { rows, pages } = paginate(own, fields.page)
      return { list: rows.map((one) => viewingRow(city, one)), total: pages }
    },

    pass(context) {
      const viewing = waiting(context)
      // The duty is checked against the store of the booked home, not one named in the request,
      // and before anything changes.
      requireDuty(context, getListing(context.city, viewing.house).store, 'manage')
      // Any status other than '2' counts as a refusal.
      viewing.state = context.fields.status === '2' ? 'agreed' : 'refused'
      viewing.reason = context.fields.reason ?? ''
    },

    cancelMakeAppointment(context) {
      const viewing = waiting(context)
      if (viewing.member !== requireMember(context).mid) throw new Refusal('这不是您的预约')
      // Removes the booking from the shared array in place, so nothing of it remains for either
      // side.
      viewings(context.city).splice(viewings(context.city).indexOf(viewing), 1)
    },
  },
} satisfies Actions
