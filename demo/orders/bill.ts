import type { City } from '../city/city.ts'
import { type Goods, getMemberDiscount, listPrice } from '../city/goods.ts'
import { hasMembershipCard, type Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { type Bill, getAvailablePoints } from '../city/orders.ts'
import { cardOffers } from '../wallet/cards.ts'
import { getUsableRedPackets } from './packets.ts'
import { checkoutTerms, spendingDiscounts } from './terms.ts'

/** So many points are worth a yuan. */
const pointsForYuan = 100

/** What a member wants to buy, and how. */
export interface Purchase {
  goods: Goods
  num: number
  options?: number[]
  alone?: boolean
  /** The group that the member joins. */
  group?: number
  /** What one piece costs when that was agreed on elsewhere: after a bargain, or nothing for a prize. */
  agreed?: number
  ships?: boolean
  withPoints?: boolean
  packet?: number
  card?: number
}

/** Prices a purchase, from the city's own records: what there is to take off, and what the chosen things make of it. */
export function pricePurchase(city: City, buyer: Member, purchase: Purchase) {
  const { goods, num, agreed } = purchase
  const { freight = 0, pointsOff = 0, leaderOff = 0 } = checkoutTerms(city)[goods.id] ?? {}
  const prize = agreed === 0
  const holder = hasMembershipCard(buyer, city.now())
  const unit = agreed ?? listPrice(goods, purchase)
  const sum = roundToCents(unit * num)
  // A bargain is the lowest price there is.
  const cardOff = agreed === undefined ? Math.min(getMemberDiscount(goods), unit) : 0

  const holderOff = holder ? roundToCents(cardOff * num) : 0
  const leads = !prize && !purchase.alone && !purchase.group
  const points = Math.min(prize ? 0 : pointsOff * num * pointsForYuan, Math.max(0, getAvailablePoints(city, buyer)))
  const packets = prize ? { usable: [], others: [] } : getUsableRedPackets(city, buyer, goods.store, sum)
  const offers = {
    unit,
    freight,
    holder,
    cardOff,
    holderOff,
    leaderOff: leads ? leaderOff : 0,
    points,
    pointsOff: roundToCents(points / pointsForYuan),
    packets,
    reductions: prize ? undefined : spendingDiscounts[goods.store],
  }

  const card = holder || !cardOff ? undefined : cardOffers.find(({ id }) => id === purchase.card)
  const packet = packets.usable.find(({ id }) => id === purchase.packet)
  const cardPrice = card?.price ?? 0
  // The card's discount counts once towards the tiers, however many pieces are bought.
  const reached = roundToCents(Math.max(0, sum - (card ? cardOff : 0) - holderOff) + cardPrice)
  const bill: Bill = {
    goods: sum,
    freight: purchase.ships ? freight : 0,
    card: cardPrice,
    memberOff: card ? roundToCents(cardOff * num) : holderOff,
    leaderOff: offers.leaderOff,
    pointsOff: purchase.withPoints ? offers.pointsOff : 0,
    packetOff: packet?.off ?? 0,
    fullOff: offers.reductions?.tiers.find(([from]) => reached >= from)?.[1] ?? 0,
    pointsUsed: purchase.withPoints ? points : 0,
    total: 0,
  }
  const rest = bill.goods - bill.memberOff - bill.leaderOff - bill.pointsOff - bill.packetOff
  bill.total = Math.max(0, roundToCents(Math.max(0, rest) + bill.freight + bill.card - bill.fullOff))
  return { offers, bill, card, packet }
}
