import { day, formatDate } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { isValidOrder } from '../city/orders.ts'
import { newId, perCity } from '../city/records.ts'

/** A red packet: a discount of `off` for orders of at least `from`, in yuan. */
export interface RedPacket {
  id: number
  /** The current owner. */
  mid: number
  title: string
  /** Short text in the corner of the red packet. */
  label: string
  off: number
  from: number
  /** The only store that accepts the red packet. Without it, all stores accept it. */
  store?: number
  ends: number
  /** The red packet was sent to another member, who hasn't claimed it yet. */
  awaitsClaim?: true
}

/** `days`: until the red packet expires. */
const firstRedPackets: (Omit<RedPacket, 'ends'> & { days: number })[] = [
  { id: 24101, mid: 1001, title: '新邻居见面礼', label: '平台红包', off: 5, from: 20, days: 12 },
  { id: 24102, mid: 1001, title: '早市果铺回头客', label: '店铺红包', off: 8, from: 40, days: 20, store: 20 },
  { id: 24103, mid: 1001, title: '半亩书店会员日', label: '店铺红包', off: 6, from: 45, days: 2, store: 2 },
  { id: 24104, mid: 1001, title: '大件省心红包', label: '平台红包', off: 30, from: 300, days: 25 },
  { id: 24105, mid: 1001, title: '冬至暖胃红包', label: '平台红包', off: 4, from: 15, days: -6 },
  { id: 24106, mid: 1001, title: '开城周年红包', label: '平台红包', off: 10, from: 50, days: 9 },
  { id: 24107, mid: 1004, title: '新邻居见面礼', label: '平台红包', off: 5, from: 20, days: 6 },
  { id: 24108, mid: 1003, title: '望湖路夜市红包', label: '平台红包', off: 3, from: 10, days: 15 },
]

export const redPackets = perCity(({ founded }): RedPacket[] =>
  firstRedPackets.map(({ days, ...packet }) => ({ ...packet, ends: founded + days * day })),
)

export function giveRedPacket(city: City, packet: Omit<RedPacket, 'id'>) {
  const given = { ...packet, id: newId(redPackets(city)) }
  redPackets(city).push(given)
  return given
}

/** A red packet can be used again if its order is cancelled. */
export function getRedPacketState(city: City, { id, ends }: RedPacket) {
  if (city.orders.some((order) => order.packet === id && isValidOrder(order))) return 'used'
  return ends > city.now() ? 'free' : 'expired'
}

/**
 * The member's red packets for an order of `amount` yuan at a store, largest first. `others` can't be used for this
 * order.
 */
export function getUsableRedPackets(city: City, { mid }: Member, store: number | undefined, amount: number) {
  const own = redPackets(city)
    .filter((packet) => packet.mid === mid && !packet.awaitsClaim && getRedPacketState(city, packet) === 'free')
    .sort((one, other) => other.off - one.off)
  const fits = (packet: RedPacket) => amount >= packet.from && [undefined, store].includes(packet.store)
  return { usable: own.filter(fits), others: own.filter((packet) => !fits(packet)) }
}

export const serializeRedPacket = (city: City, { id, title, label, off, from, store, ends }: RedPacket) => ({
  id,
  title,
  label,
  cut_money: String(off),
  full_money: String(from),
  use_where: store ? city.store(store).name : '全平台可用',
  time: `有效期至 ${formatDate(ends)}`,
})
