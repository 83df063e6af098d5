import type { City } from '../city/city.ts'
import { type Goods, getMemberDiscount, listPrice } from '../city/goods.ts'
import { hasMembershipCard, type Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { type Bill, getAvailablePoints, pointsPerYuan } from '../city/orders.ts'
import { cardOffers } from '../wallet/cards.ts'
import { getUsableRedPackets } from './packets.ts'
import { checkoutTerms, spendingDiscounts } from './terms.ts'

export interface Purchase {
  goods: Goods
  num: number
  options?: number[]
  alone?: boolean
  /** The group that the member joins. */
  group?: number
  /** The price of one piece after a bargain, or 0 for a prize. */
  agreed?: number
  ships?: boolean
  withPoints?: boolean
  packet?: number
  card?: number
}

/** Calculates the price of a purchase. `offers` has all possible discounts, `bill` those that the buyer has chosen. */
export function pricePurchase(city: City, buyer: Member, purchase: Purchase) {
  const { goods, num, agreed } = purchase
  const { freight = 0, pointsOff = 0, leaderOff = 0 } = checkoutTerms(city)[goods.id] ?? {}
  const prize = agreed === 0
  const holder = hasMembershipCard(buyer, city.now())
  const unit = agreed ?? listPrice(goods, purchase)
  const sum = roundToCents(unit * num)
  // A price after a bargain gets no further discount.
  const cardOff = agreed === undefined ? Math.min(getMemberDiscount(goods), unit) : 0

  const holderOff = holder ? roundToCents(cardOff * num) : 0
  const leads = !prize && !purchase.alone && !purchase.group
  const points = Math.min(prize ? 0 : pointsOff * num * pointsPerYuan, Math.max(0, getAvailablePoints(city, buyer)))
  const packets = prize ? { usable: [], others: [] } : getUsableRedPackets(city, buyer, goods.store, sum)
  const offers = {
    unit,
    freight,
    holder,
    cardOff,
    holderOff,
    leaderOff: leads ? leaderOff : 0,
    points,
    pointsOff: roundToCents(points / pointsPerYuan),
    packets,
    reductions: prize ? undefined : spendingDiscounts[goods.store],
  }

  const card = holder || !cardOff ? undefined : cardOffers.find(({ id }) => id === purchase.card)
  const packet = packets.usable.find(({ id }) => id === purchase.packet)
  const cardPrice = card?.price ?? 0
  // The amount that selects the tier of `spendingDiscounts`. A new card lowers it by the discount of one piece only, as
  // in the app.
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
