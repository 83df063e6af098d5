/*
 * Calculates what a takeout order from one store costs, for the cart. Each part is summed over the
 * lines first, then the discounts are taken off the total.
 */
import type { City } from '../city/city.ts'
import { listPrice } from '../city/goods.ts'
import { hasMembershipCard, type Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { type Bill, emptyBill } from '../city/orders.ts'
import type { Store } from '../city/stores.ts'
import { getUsableRedPackets } from '../orders/packets.ts'
import { spendingDiscounts } from '../orders/terms.ts'
import type { CartLine } from './cart.ts'
import { type DeliveryMode, getDeliveryFee, getPackingFee } from './shops.ts'

export function calculateTakeoutBill(
  city: City,
  buyer: Member,
  store: Store,
  lines: CartLine[],
  way: DeliveryMode,
  packet?: number,
) {
  // Multiplies by the quantity and rounds once, after adding up, so that rounding errors don't
  // pile up per line.
  const sum = (each: (line: CartLine) => number) =>
    roundToCents(lines.reduce((all, line) => all + each(line) * line.num, 0))
  const goods = sum((line) => listPrice(line.goods, line))
  // Capped at the dish's price: 5 off a dish for 3 takes off 3.
  const memberOff = hasMembershipCard(buyer, city.now())
    ? sum((line) => Math.min(line.goods.memberOff, listPrice(line.goods, line)))
    : 0
  const packing = sum((line) => getPackingFee(line.goods, store))
  const freight = way === 0 ? 0 : getDeliveryFee(city, store, buyer)
  // The first tier reached counts, so higher thresholds have to come first. With goods for 42 and
  // 3 off for members, 39 is compared.
  const fullOff = spendingDiscounts[store.id]?.tiers.find(([from]) => goods - memberOff >= from)?.[1] ?? 0
  const packets = getUsableRedPackets(city, buyer, store.id, goods).usable
  const packetOff = packets.find(({ id }) => id === packet)?.off ?? 0
  const total = roundToCents(Math.max(0, goods + packing + freight - memberOff - fullOff - packetOff))
  const bill: Bill = { ...emptyBill, goods, freight, packing, memberOff, packetOff, fullOff, total }
  return { bill, packets }
}
