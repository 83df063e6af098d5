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

type Row = [
  id: number,
  mid: number,
  title: string,
  label: string,
  off: number,
  from: number,
  days: number,
  store?: number,
]
const found: Row[] = [
  [24101, 1001, '新邻居见面礼', '平台红包', 5, 20, 12],
  [24102, 1001, '早市果铺回头客', '店铺红包', 8, 40, 20, 20],
  [24103, 1001, '半亩书店会员日', '店铺红包', 6, 45, 2, 2],
  [24104, 1001, '大件省心红包', '平台红包', 30, 300, 25],
  [24105, 1001, '冬至暖胃红包', '平台红包', 4, 15, -6],
  [24106, 1001, '开城周年红包', '平台红包', 10, 50, 9],
  [24107, 1004, '新邻居见面礼', '平台红包', 5, 20, 6],
  [24108, 1003, '望湖路夜市红包', '平台红包', 3, 10, 15],
]

export const redPackets = perCity(({ founded }): RedPacket[] =>
  found.map(([id, mid, title, label, off, from, days, store]) => ({
    id,
    mid,
    title,
    label,
    off,
    from,
    store,
    ends: founded + days * day,
  })),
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
