import { formatDateTime, hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Order, onOrderPaid } from '../city/orders.ts'
import { perCity } from '../city/records.ts'
import { isStoreRunByUser } from '../city/staff.ts'
import { getStoreProfile } from '../stores/profiles.ts'

const minute = 60_000

/** `alias` stands for the carrier in requests. */
export const carriers = [
  { name: '湖畔快递', alias: 'HPKD' },
  { name: '青澜速运', alias: 'QLSY' },
  { name: '竹溪物流', alias: 'ZXWL' },
]

/** The shipping of an order. `time`: when it left the store, `photo`: a picture of the delivered order. */
interface Shipment {
  time?: number
  carrier?: string
  number?: string
  photo?: string
  /** When the buyer received the order, and when the buyer last asked the store to ship it. */
  arrived?: number
  reminded?: number
}
const sent = perCity(() => new Map<number, Shipment>())
const sentAt = (city: City, order: Order) => sent(city).get(order.id)?.time ?? (order.paid?.time ?? 0) + 2 * minute
export const updateParcel = (city: City, { id }: Order, more: Shipment) =>
  void sent(city).set(id, { ...sent(city).get(id), ...more })
export const getDeliveryPhoto = (city: City, { id }: Order) => sent(city).get(id)?.photo ?? ''
export const getReminderTime = (city: City, { id }: Order) => sent(city).get(id)?.reminded

export function shipOrder(city: City, order: Order) {
  if (order.state !== 'toSend') return
  order.state = 'toReceive'
  updateParcel(city, order, { time: city.now() })
}

export function markReceived(city: City, order: Order) {
  order.state = 'toReview'
  updateParcel(city, order, { arrived: city.now() })
}

/**
 * Returns the time of a delivery step, `after` ms after the shipping, or "" if the step is still to come. No step is
 * later than the buyer's receipt.
 */
function stepTime(city: City, order: Order, after: number) {
  const time = Math.min(sentAt(city, order) + after, sent(city).get(order.id)?.arrived ?? Number.POSITIVE_INFINITY)
  return time <= city.now() ? formatDateTime(time) : ''
}

/** Whether the store accepts takeout orders automatically. Its owner can change that. */
const acceptsAlone = (city: City, { handover, store }: Order) =>
  handover === 'rider' && String(getStoreProfile(city, store).form.acceptstatus ?? 0) === '0'

/**
 * Ships the order automatically after a while. A store whose owner uses the app ships by hand, unless it accepts its
 * orders automatically.
 */
export function scheduleShipping(city: City, order: Order, wait = 1.5 * minute) {
  city.schedule(wait, () => {
    if (!isStoreRunByUser(city, order.store) || acceptsAlone(city, order)) shipOrder(city, order)
  })
}

// Orders from before the city's start keep the state that the initial data gives them.
onOrderPaid('any', (order, city) => {
  if (city.now() > city.founded) scheduleShipping(city, order)
})

const steps: [after: number, text: string][] = [
  [0, '【青澜市】商家已发货，等待快递员上门'],
  [minute, '【青澜市】快递员小郑已揽收'],
  [4 * minute, '【青澜市】包裹已到达青澜分拨中心'],
  [5 * hour, '【青澜市】包裹正在发往下一站'],
  [20 * hour, '【青澜市】已到达您附近的营业点，正在派送，请保持电话畅通'],
  [24 * hour, '【青澜市】包裹已送到，放在门口，请及时取走'],
]

export const getParcel = (city: City, order: Order) => {
  const { carrier = carriers[0].name, number = `HP${order.number.slice(2)}` } = sent(city).get(order.id) ?? {}
  return {
    carrier,
    number,
    /** Newest first. */
    trace: steps
      .map(([after, text]) => ({ AcceptStation: text, AcceptTime: stepTime(city, order, after) }))
      .filter(({ AcceptTime }) => AcceptTime)
      .reverse(),
  }
}

/** Orders of several stores that one rider delivers together. */
export const sharedDeliveries = perCity(() => [[24021, 24022]])

export function getRiderProgress(city: City, order: Order) {
  if (!['toReceive', 'toReview', 'done'].includes(order.state)) return []
  const at = (minutes: number) => stepTime(city, order, minutes * minute)
  return {
    accept_time: at(0),
    get_time: at(6),
    goto_time: at(40),
    complete_time: order.state === 'toReceive' ? '' : at(41),
    pick_img: '',
    end_img: '',
    real_name: '小郑',
    mobile: '13800000063',
  }
}
