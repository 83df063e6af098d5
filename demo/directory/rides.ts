/*
 * Keeps each city's rides and answers the requests to find, publish, view, save and delete them. A
 * submitted form goes through parseForm into the list of rides; an unpaid ride gets a fee order,
 * and its payment starts the review, whose outcome is open or refused. homeList shows open rides
 * only, while the personal lists go through ownListing, which turns state and departure time into
 * a status. Times are held in milliseconds and leave in seconds. Edits change the stored ride
 * object in place.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getFavouriteIds, toggleFavourite } from '../city/favourites.ts'
import { onAccountDeleted } from '../city/members.ts'
import { placeFeeOrder } from '../city/orders.ts'
import { getFormFingerprint } from '../city/parseFields.ts'
import { distance, parsePlace } from '../city/places.ts'
import { getById, type Id, newId, paginate, perCity, remove } from '../city/records.ts'
import { submitForReview } from '../city/review.ts'
import { firstRides, type Stop } from './firstRides.ts'
import { findDuplicate, type Submission } from './submissions.ts'

interface Ride extends Submission {
  /** 1: a passenger needs a seat, 2: goods need transport, 3: a car has free seats, 4: a car has room for goods. */
  transport: number
  /**
   * In milliseconds. The date of a daily ride is neither shown nor used to tell whether it has
   * left.
   */
  time: number
  from: Stop
  to: Stop
  via: string[]
  /** Number of people, or weight in kg. */
  count: number
  daily?: boolean
  /**
   * If this or the phone is undefined, listing shows the owner's nickname or mobile number
   * instead.
   */
  contact?: string
  phone?: string
  remarks: string
  /**
   * Ids from the table of labels below. Listing turns them into names and drops ids that the table
   * doesn't have.
   */
  labels: number[]
}

export const rides = perCity((city): Ride[] => firstRides(city.founded))
onAccountDeleted((city, mid) => remove(rides(city), (ride) => ride.mid === mid))
const rideOf = (city: City, id: Id) => getById(rides(city), id, '行程不存在或已删除')
/**
 * Edits and deletions get their ride from here, so only the member who published it can make them.
 */
function ownRide(context: ActionContext, id: Id) {
  const ride = rideOf(context.city, id)
  if (ride.mid !== requireMember(context).mid) throw new Refusal('这不是您发布的行程')
  return ride
}

/** Newest first. */
export const rideHistory = perCity(() => [] as { id: number; mid: number; ride: number }[])

/** Publishing a ride costs a fee only for drivers. */
const fee = ({ transport }: Ride) => (transport > 2 ? 2 : 0)
/**
 * The blank first entry lets `transport`, which counts from 1, serve as the index: 3 gives 车找人.
 */
const transports = ['', '人找车', '货找车', '车找人', '车找货']
const kinds = ['', 'is_passenger', 'is_goods', 'are_passenger', 'are_goods']
/** Labels for rides. `kinds` are values of `transport`. */
const labels = [
  { id: 1, name: '准时出发', kinds: [1, 2, 3, 4] },
  { id: 2, name: '费用平摊', kinds: [1, 3] },
  { id: 3, name: '可放行李', kinds: [1, 3] },
  { id: 4, name: '可带宠物', kinds: [1, 3] },
  { id: 5, name: '可搭把手', kinds: [2, 4] },
  { id: 6, name: '易碎轻放', kinds: [2, 4] },
]

/** A daily ride starts again the next day. */
const hasLeft = ({ daily, time }: Ride, now: number) => !daily && time <= now

/**
 * Odd values of `transport` count people, even ones weight. Transport 3 with count 2 gives
 * `people: 2`, type 2 and a frequency; transport 2 with count 50 gives `weight: 50`, type 1 and no
 * frequency.
 */
function listing(city: City, ride: Ride) {
  const { id, transport, time, from, to, daily, count, via } = ride
  return {
    id,
    type: transport > 2 ? 2 : 1,
    transport_type: transport,
    transport_type_text: transports[transport],
    start_time: Math.floor(time / 1000),
    start_time_text: daily ? `每天 ${formatDateTime(time).slice(11)}` : formatDateTime(time),
    start_address: from.address,
    start_lat: from.lat,
    start_lng: from.lng,
    end_address: to.address,
    end_lat: to.lat,
    end_lng: to.lng,
    pass_by: via,
    [transport % 2 ? 'people' : 'weight']: count,
    ...(transport > 2 && { frequency: daily ? 2 : 1 }),
    contacts: ride.contact ?? city.member(ride.mid).nickname,
    contacts_phone: ride.phone ?? city.member(ride.mid).mobile,
    remarks: ride.remarks,
    label_id: labels.filter((one) => ride.labels.includes(one.id)).map(({ name }) => name),
    already_go: hasLeft(ride, city.now()) ? 1 : 0,
  }
}

/**
 * Returns a ride with its status for the user's own lists. A ride that has started is finished, even if it is unpaid.
 */
function ownListing(context: ActionContext, ride: Ride) {
  const left = hasLeft(ride, context.city.now())
  const states = { unpaid: left ? 5 : 1, checking: 2, refused: 3, open: left ? 5 : 4 }
  // For anyone but the owner, 1, 2 and 3 are raised to 4, so someone else's unpaid ride shows 4
  // before departure and 5 afterwards. Status 1 is thus left to the owner, which the next line
  // relies on: the order is placed for the member who asks.
  const status = ride.mid === context.member?.mid ? states[ride.state] : Math.max(states[ride.state], 4)
  const order = status === 1 ? { orderid: createRideFeeOrder(context, ride), type: 'vehicle' } : ''
  return { ...listing(context.city, ride), status, order }
}

/**
 * A remark of exactly one character is refused, while an empty or longer one opens the ride. The
 * remark is read when the callback runs, so an edit made before that counts.
 */
const startReview = (city: City, ride: Ride) =>
  submitForReview(city, ride, () => ({ state: ride.remarks.length === 1 ? 'refused' : 'open' }))

const createRideFeeOrder = (context: ActionContext, ride: Ride) =>
  placeFeeOrder(context.city, requireMember(context), {
    plugin: 'vehicle',
    about: ride.id,
    purpose: '发布行程',
    detail: ride.from.address,
    price: fee(ride),
    // Looks the ride up again by its id, so a ride deleted in the meantime isn't taken from the
    // closure. A daily ride passes whatever its time.
    available() {
      if (hasLeft(rideOf(context.city, ride.id), context.city.now())) throw new Refusal('出发时间已经过了')
    },
    onPaid: () => startReview(context.city, ride),
  })

/**
 * `total` is the number of pages, `count` that of all entries: 13 rides at 6 a page give 3 and 13.
 */
const page = ({ fields }: ActionContext, list: object[]) => {
  const { rows, pages } = paginate(list, fields.page, 6)
  return { list: rows, total: pages, count: list.length }
}

/**
 * Without text, the empty object has no addresses and ends in the first refusal, before the labels
 * are read.
 */
function parseForm(text = '{}') {
  const trip = JSON.parse(text)
  const [from, to] = ['start', 'end'].map((end) => ({
    ...parsePlace({ lat: String(trip[`${end}_lat`]), lng: String(trip[`${end}_lng`]) })!,
    address: trip[`${end}_address`],
  }))
  const count = Number(trip.people ?? trip.weight)
  if (!from.address || !to.address || !from.lat || !to.lat) throw new Refusal('请选择出发地和目的地')
  // The negated comparison also catches NaN from a missing or non-numeric amount, which `count <=
  // 0` would let through.
  if (!(count > 0)) throw new Refusal('请填写正确的数量')
  return {
    from,
    to,
    count,
    via: trip.pass_by,
    remarks: trip.remarks,
    labels: trip.label_id.map(Number),
    transport: Number(trip.transport_type),
    time: trip.start_time * 1000,
    daily: trip.frequency === 2,
    contact: trip.contacts,
    phone: trip.contacts_phone,
  }
}

export default {
  vehicle: {
    homeList(context) {
      const { city, fields } = context
      // An end that the request doesn't give as a usable place matches any ride.
      const near = (end: 'start' | 'end', place: Stop) => {
        const wanted = parsePlace({ lat: fields[`${end}_lat`], lng: fields[`${end}_lng`] })
        return !wanted || distance(wanted, place) < 3
      }
      const found = rides(city).filter(
        (ride) =>
          ride.state === 'open' &&
          (ride.transport > 2 ? '2' : '1') === fields.type &&
          ['0', String(ride.transport)].includes(fields.transport_type) &&
          near('start', ride.from) &&
          near('end', ride.to),
      )
      const now = city.now()
      // Rides that have left go last, and within both groups the earlier time comes first. A daily
      // ride never counts as left, so an old stored time puts it near the top. The filter made a
      // new array, so sorting doesn't disturb the city's own order.
      found.sort((one, other) => Number(hasLeft(one, now)) - Number(hasLeft(other, now)) || one.time - other.time)
      return {
        ...page(
          context,
          found.map((ride) => listing(city, ride)),
        ),
        adv: [{ thumb: '/pictures/scenes/street.png' }, { thumb: '/pictures/scenes/harbour.png' }],
        payclose: Number(city.customerService.payclose),
      }
    },

    // Unless `type` is 'post', this only returns the labels and the ride to edit. The checks of a
    // posted form come before the list is touched, so a form they refuse changes nothing.
    editRoute(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const before = fields.id ? ownRide(context, fields.id) : undefined
      if (fields.type !== 'post') {
        // Marks with '2' the kinds a label fits and with '1' the others. Label 2 fits kinds 1 and
        // 3, so `is_passenger` and `are_passenger` are '2' and the two goods keys '1'.
        const label = labels.map(({ kinds: fit, ...one }) => ({
          ...one,
          ...Object.fromEntries(kinds.slice(1).map((kind, at) => [kind, fit.includes(at + 1) ? '2' : '1'])),
        }))
        return { label, info: before ? { ...listing(city, before), label_id: before.labels } : '' }
      }
      const trip = parseForm(fields.data)
      if (!trip.daily && trip.time <= city.now()) throw new Refusal('出发时间已经过了')
      const form = getFormFingerprint(fields)
      // The ride being edited goes first; otherwise a repeated form finds its earlier ride, so
      // that a retry adds no second one.
      const known = before ?? findDuplicate(rides(city), member, form)
      // A known ride keeps its id, owner, state and form, and only the fields from the trip are
      // overwritten.
      const ride = Object.assign(
        known ?? { id: newId(rides(city)), mid: member.mid, state: 'unpaid', form },
        trip,
      ) as Ride
      if (!known) rides(city).unshift(ride)
      // A published ride needs no new review after a change.
      if (ride.state === 'open' || ride.state === 'checking') return []
      // A refused ride goes back to review without another fee order.
      const orderid = ride.state === 'unpaid' && createRideFeeOrder(context, ride)
      if (ride.state === 'refused') startReview(city, ride)
      return orderid ? { orderid, type: 'vehicle' } : []
    },

    routeDesc(context) {
      const { city, member, fields } = context
      const ride = rideOf(city, fields.id)
      // Visits by guests and by the owner aren't recorded. An earlier visit is removed first, so a
      // ride stands once in a member's history, at its latest place.
      if (member && member.mid !== ride.mid) {
        const seen = rideHistory(city)
        const before = seen.findIndex((one) => one.mid === member.mid && one.ride === ride.id)
        if (before >= 0) seen.splice(before, 1)
        seen.unshift({ id: newId(seen), mid: member.mid, ride: ride.id })
      }
      return {
        ...listing(city, ride),
        mid: ride.mid,
        is_collection: getFavouriteIds(city, member, 'trip').includes(ride.id) ? 1 : 0,
        desc_disclaimers:
          '行程由居民自己发布，平台不参与运输，也不收取车费。出发前请核对车牌和身份，费用当面说清，夜间出行请把行程告诉家人。',
      }
    },

    collection(context) {
      toggleFavourite(context.city, requireMember(context), 'trip', rideOf(context.city, context.fields.id).id)
    },
    report({ fields }) {
      if (!fields.describe) throw new Refusal('请填写举报信息')
      return new Success('举报已收到，我们会尽快核实')
    },

    getHistory(context) {
      const { mid } = requireMember(context)
      // Entries of other members and of deleted rides drop out here but stay stored. `history_id`
      // is what delHistory expects.
      const seen = rideHistory(context.city).flatMap((one) => {
        const ride = rides(context.city).find(({ id }) => one.mid === mid && id === one.ride)
        return ride ? { ...ownListing(context, ride), history_id: one.id } : []
      })
      return page(context, seen)
    },
    delHistory(context) {
      const seen = rideHistory(context.city)
      const entry = getById(seen, context.fields.history_id, '记录已经删除')
      if (entry.mid !== requireMember(context).mid) throw new Refusal('记录已经删除')
      seen.splice(seen.indexOf(entry), 1)
      return new Success('删除成功')
    },
    getCollection(context) {
      const ids = getFavouriteIds(context.city, requireMember(context), 'trip')
      // Going through the ids keeps the order of the favourites, and an id whose ride is gone adds
      // nothing.
      const kept = ids.flatMap((id) => rides(context.city).filter((ride) => ride.id === id))
      return page(
        context,
        kept.map((ride) => ownListing(context, ride)),
      )
    },
    getMyRelease(context) {
      const { mid } = requireMember(context)
      return page(
        context,
        rides(context.city)
          .filter((ride) => ride.mid === mid)
          .map((ride) => ownListing(context, ride)),
      )
    },
    delMyRelease(context) {
      const all = rides(context.city)
      // The search is by identity, so ownRide has to return the stored object itself and not a
      // copy.
      all.splice(all.indexOf(ownRide(context, context.fields.id)), 1)
      return new Success('删除成功')
    },
  },
} satisfies Actions
