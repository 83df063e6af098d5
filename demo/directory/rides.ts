import { changeFavourite, favouritesOf } from '../account/favourites.ts'
import { type Actions, type Ask, Refusal, Success, signedIn } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { whenGone } from '../city/members.ts'
import { charge } from '../city/orders.ts'
import { distance, placeOf } from '../city/places.ts'
import { byId, type Id, newId, pageOf, records, remove } from '../city/records.ts'
import { type Entry, formOf, handIn, madeBefore } from './desk.ts'
import { firstRides, type Stop } from './firstRides.ts'

interface Ride extends Entry {
  /** 1: somebody wants to come along, 2: something; 3: a car has seats, 4: room. */
  transport: number
  time: number
  from: Stop
  to: Stop
  via: string[]
  /** People or kilos. */
  count: number
  daily?: boolean
  contact?: string
  phone?: string
  remarks: string
  labels: number[]
}

export const rides = records((city): Ride[] => firstRides(city.founded))
whenGone((city, mid) => remove(rides(city), (ride) => ride.mid === mid))
const rideOf = (city: City, id: Id) => byId(rides(city), id, '行程不存在或已删除')
function ownRide(ask: Ask, id: Id) {
  const ride = rideOf(ask.city, id)
  if (ride.mid !== signedIn(ask).mid) throw new Refusal('这不是您发布的行程')
  return ride
}

/** Who has looked at which rides, the last one first. */
export const history = records(() => [] as { id: number; mid: number; ride: number }[])

/** Drivers earn by it, so they pay for their trip. */
const fee = ({ transport }: Ride) => (transport > 2 ? 2 : 0)
const transports = ['', '人找车', '货找车', '车找人', '车找货']
const kinds = ['', 'is_passenger', 'is_goods', 'are_passenger', 'are_goods']
/** What trips can be marked with, and which of the four kinds. */
const labels = [
  { id: 1, name: '准时出发', kinds: [1, 2, 3, 4] },
  { id: 2, name: '费用平摊', kinds: [1, 3] },
  { id: 3, name: '可放行李', kinds: [1, 3] },
  { id: 4, name: '可带宠物', kinds: [1, 3] },
  { id: 5, name: '可搭把手', kinds: [2, 4] },
  { id: 6, name: '易碎轻放', kinds: [2, 4] },
]

/** A daily one leaves again tomorrow. */
const hasLeft = ({ daily, time }: Ride, now: number) => !daily && time <= now

function listing(city: City, ride: Ride) {
  const { id, transport, time, from, to, daily, count, via } = ride
  return {
    id,
    type: transport > 2 ? 2 : 1,
    transport_type: transport,
    transport_type_text: transports[transport],
    start_time: Math.floor(time / 1000),
    start_time_text: daily ? `每天 ${minuteText(time).slice(11)}` : minuteText(time),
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

/** As its owner sees it; one who has left is done, paid or not. */
function ownListing(ask: Ask, ride: Ride) {
  const left = hasLeft(ride, ask.city.now())
  const states = { unpaid: left ? 5 : 1, checking: 2, refused: 3, open: left ? 5 : 4 }
  const status = ride.mid === ask.member?.mid ? states[ride.state] : Math.max(states[ride.state], 4)
  const order = status === 1 ? { orderid: askFee(ask, ride), type: 'vehicle' } : ''
  return { ...listing(ask.city, ride), status, order }
}

const lookThrough = (city: City, ride: Ride) => handIn(city, ride, () => ride.remarks.length !== 1)

const askFee = (ask: Ask, ride: Ride) =>
  charge(ask.city, signedIn(ask), {
    plugin: 'vehicle',
    about: ride.id,
    purpose: '发布行程',
    detail: ride.from.address,
    price: fee(ride),
    available() {
      if (hasLeft(rideOf(ask.city, ride.id), ask.city.now())) throw new Refusal('出发时间已经过了')
    },
    brings: () => lookThrough(ask.city, ride),
  })

const page = ({ fields }: Ask, list: object[]) => {
  const { rows, pages } = pageOf(list, fields.page, 6)
  return { list: rows, total: pages, count: list.length }
}

/** What the form has sent. */
function written(text = '{}') {
  const trip = JSON.parse(text)
  const [from, to] = ['start', 'end'].map((end) => ({
    ...placeOf({ lat: String(trip[`${end}_lat`]), lng: String(trip[`${end}_lng`]) })!,
    address: trip[`${end}_address`],
  }))
  const count = Number(trip.people ?? trip.weight)
  if (!from.address || !to.address || !from.lat || !to.lat) throw new Refusal('请选择出发地和目的地')
  if (!(count > 0)) throw new Refusal('请填写正确的数量')
  return {
    ...{ from, to, count, via: trip.pass_by, remarks: trip.remarks, labels: trip.label_id.map(Number) },
    transport: Number(trip.transport_type),
    time: trip.start_time * 1000,
    daily: trip.frequency === 2,
    contact: trip.contacts,
    phone: trip.contacts_phone,
  }
}

export default {
  vehicle: {
    homeList(ask) {
      const { city, fields } = ask
      const near = (end: 'start' | 'end', place: Stop) => {
        const wanted = placeOf({ lat: fields[`${end}_lat`], lng: fields[`${end}_lng`] })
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
      found.sort((one, other) => Number(hasLeft(one, now)) - Number(hasLeft(other, now)) || one.time - other.time)
      return {
        ...page(
          ask,
          found.map((ride) => listing(city, ride)),
        ),
        adv: [{ thumb: '/pictures/scenes/street.png' }, { thumb: '/pictures/scenes/harbour.png' }],
        payclose: Number(city.customerService.payclose),
      }
    },

    editRoute(ask) {
      const { city, fields } = ask
      const member = signedIn(ask)
      const before = fields.id ? ownRide(ask, fields.id) : undefined
      if (fields.type !== 'post') {
        const label = labels.map(({ kinds: fit, ...one }) => ({
          ...one,
          ...Object.fromEntries(kinds.slice(1).map((kind, at) => [kind, fit.includes(at + 1) ? '2' : '1'])),
        }))
        return { label, info: before ? { ...listing(city, before), label_id: before.labels } : '' }
      }
      const trip = written(fields.data)
      if (!trip.daily && trip.time <= city.now()) throw new Refusal('出发时间已经过了')
      const form = formOf(fields)
      const known = before ?? madeBefore(rides(city), member, form)
      const ride = Object.assign(
        known ?? { id: newId(rides(city)), mid: member.mid, state: 'unpaid', form },
        trip,
      ) as Ride
      if (!known) rides(city).unshift(ride)
      // What has been looked through once stays, so that whoever keeps it reads the new time.
      if (ride.state === 'open' || ride.state === 'checking') return []
      const orderid = ride.state === 'unpaid' && askFee(ask, ride)
      if (ride.state === 'refused') lookThrough(city, ride)
      return orderid ? { orderid, type: 'vehicle' } : []
    },

    routeDesc(ask) {
      const { city, member, fields } = ask
      const ride = rideOf(city, fields.id)
      if (member && member.mid !== ride.mid) {
        const seen = history(city)
        const before = seen.findIndex((one) => one.mid === member.mid && one.ride === ride.id)
        if (before >= 0) seen.splice(before, 1)
        seen.unshift({ id: newId(seen), mid: member.mid, ride: ride.id })
      }
      return {
        ...listing(city, ride),
        mid: ride.mid,
        is_collection: favouritesOf(city, member, 'trip').includes(ride.id) ? 1 : 0,
        desc_disclaimers:
          '行程由居民自己发布，平台不参与运输，也不收取车费。出发前请核对车牌和身份，费用当面说清，夜间出行请把行程告诉家人。',
      }
    },

    collection(ask) {
      changeFavourite(ask.city, signedIn(ask), 'trip', rideOf(ask.city, ask.fields.id).id)
    },
    report({ fields }) {
      if (!fields.describe) throw new Refusal('请填写举报信息')
      return new Success('举报已收到，我们会尽快核实')
    },

    getHistory(ask) {
      const { mid } = signedIn(ask)
      const seen = history(ask.city).flatMap((one) => {
        const ride = rides(ask.city).find(({ id }) => one.mid === mid && id === one.ride)
        return ride ? { ...ownListing(ask, ride), history_id: one.id } : []
      })
      return page(ask, seen)
    },
    delHistory(ask) {
      const seen = history(ask.city)
      const entry = byId(seen, ask.fields.history_id, '记录已经删除')
      if (entry.mid !== signedIn(ask).mid) throw new Refusal('记录已经删除')
      seen.splice(seen.indexOf(entry), 1)
      return new Success('删除成功')
    },
    getCollection(ask) {
      const ids = favouritesOf(ask.city, signedIn(ask), 'trip')
      const kept = ids.flatMap((id) => rides(ask.city).filter((ride) => ride.id === id))
      return page(
        ask,
        kept.map((ride) => ownListing(ask, ride)),
      )
    },
    getMyRelease(ask) {
      const { mid } = signedIn(ask)
      return page(
        ask,
        rides(ask.city)
          .filter((ride) => ride.mid === mid)
          .map((ride) => ownListing(ask, ride)),
      )
    },
    delMyRelease(ask) {
      const all = rides(ask.city)
      all.splice(all.indexOf(ownRide(ask, ask.fields.id)), 1)
      return new Success('删除成功')
    },
  },
} satisfies Actions
