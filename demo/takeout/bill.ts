import type { City } from '../city/city.ts'
import { listPrice } from '../city/goods.ts'
import { holdsCard, type Member } from '../city/members.ts'
import { cents } from '../city/money.ts'
import type { Bill } from '../city/orders.ts'
import type { Store } from '../city/stores.ts'
import { packetsFor } from '../orders/packets.ts'
import { fullReductions } from '../orders/terms.ts'
import type { CartLine } from './cart.ts'
import { type Delivery, freightTo, packingOf } from './shops.ts'

/** What some dishes of one store cost, brought or fetched. */
export function billOf(city: City, buyer: Member, store: Store, lines: CartLine[], way: Delivery, packet?: number) {
  const sum = (each: (line: CartLine) => number) => cents(lines.reduce((all, line) => all + each(line) * line.num, 0))
  const goods = sum((line) => listPrice(line.goods, line))
  const memberOff = holdsCard(buyer, city.now())
    ? sum((line) => Math.min(line.goods.memberOff, listPrice(line.goods, line)))
    : 0
  const packing = sum((line) => packingOf(line.goods, store))
  const freight = way === 0 ? 0 : freightTo(city, store, buyer)
  const fullOff = fullReductions[store.id]?.tiers.find(([from]) => goods - memberOff >= from)?.[1] ?? 0
  const packets = packetsFor(city, buyer, store.id, goods).usable
  const packetOff = packets.find(({ id }) => id === packet)?.off ?? 0
  const total = cents(Math.max(0, goods + packing + freight - memberOff - fullOff - packetOff))
  const bill: Bill = {
    goods,
    freight,
    packing,
    card: 0,
    memberOff,
    leaderOff: 0,
    pointsOff: 0,
    packetOff,
    fullOff,
    pointsUsed: 0,
    total,
  }
  return { bill, packets }
}
