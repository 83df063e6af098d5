import type { City } from '../city/city.ts'
import { type Goods, listPrice, memberOffNow } from '../city/goods.ts'
import { holdsCard, type Member } from '../city/members.ts'
import { cents } from '../city/money.ts'
import { type Bill, freePoints } from '../city/orders.ts'
import { cardOffers } from '../wallet/cards.ts'
import { packetsFor } from './packets.ts'
import { fullReductions, terms } from './terms.ts'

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
export function priced(city: City, buyer: Member, purchase: Purchase) {
  const { goods, num, agreed } = purchase
  const { freight = 0, pointsOff = 0, leaderOff = 0 } = terms(city)[goods.id] ?? {}
  const prize = agreed === 0
  const holder = holdsCard(buyer, city.now())
  const unit = agreed ?? listPrice(goods, purchase)
  const sum = cents(unit * num)
  // A bargain is the lowest price there is.
  const cardOff = agreed === undefined ? Math.min(memberOffNow(goods), unit) : 0

  const holderOff = holder ? cents(cardOff * num) : 0
  const leads = !prize && !purchase.alone && !purchase.group
  const points = Math.min(prize ? 0 : pointsOff * num * pointsForYuan, Math.max(0, freePoints(city, buyer)))
  const packets = prize ? { usable: [], others: [] } : packetsFor(city, buyer, goods.store, sum)
  const offers = {
    unit,
    freight,
    holder,
    cardOff,
    holderOff,
    leaderOff: leads ? leaderOff : 0,
    points,
    pointsOff: cents(points / pointsForYuan),
    packets,
    reductions: prize ? undefined : fullReductions[goods.store],
  }

  const card = holder || !cardOff ? undefined : cardOffers.find(({ id }) => id === purchase.card)
  const packet = packets.usable.find(({ id }) => id === purchase.packet)
  const cardPrice = card?.price ?? 0
  // The card's discount counts once towards the tiers, however many pieces are bought.
  const reached = cents(Math.max(0, sum - (card ? cardOff : 0) - holderOff) + cardPrice)
  const bill: Bill = {
    goods: sum,
    freight: purchase.ships ? freight : 0,
    card: cardPrice,
    memberOff: card ? cents(cardOff * num) : holderOff,
    leaderOff: offers.leaderOff,
    pointsOff: purchase.withPoints ? offers.pointsOff : 0,
    packetOff: packet?.off ?? 0,
    fullOff: offers.reductions?.tiers.find(([from]) => reached >= from)?.[1] ?? 0,
    pointsUsed: purchase.withPoints ? points : 0,
    total: 0,
  }
  const rest = bill.goods - bill.memberOff - bill.leaderOff - bill.pointsOff - bill.packetOff
  bill.total = Math.max(0, cents(Math.max(0, rest) + bill.freight + bill.card - bill.fullOff))
  return { offers, bill, card, packet }
}
