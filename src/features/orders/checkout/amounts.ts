import { roundToCents } from '@/app/money'
import { isFlagSet, type Value } from '@/app/values'
import type { RedPacket } from '@/parts/redPackets/redPacket'
import { type CardOffer, cardDiscount, type OrderPreview, thresholdDiscount } from './preview'

/** What the buyer has selected, and what kind of purchase it is. */
export interface CheckoutChoices {
  num: number
  ships: boolean
  card?: CardOffer
  packet?: RedPacket
  withPoints: boolean
  /** The buyer joins a group that another customer has started. */
  joins: boolean
  prize: boolean
  forPoints: boolean
}

const number = (amount: Value | undefined) => Number(amount) || 0

/**
 * Returns the total of an order, and the lines that explain it. The server calculates the price again when the order is
 * placed.
 */
export function calculateOrderTotal(preview: Partial<OrderPreview>, choices: CheckoutChoices, credittext: string) {
  const { num, ships, card, packet, withPoints, joins, prize, forPoints } = choices
  const goods = roundToCents(number(preview.goodsprice) * num)
  const freight = number(preview.expressprice)
  const holder = isFlagSet(preview.halfcardflag)
  const holderOff = number(preview.vipdiscount)
  const perPiece = number(cardDiscount(preview, card))
  const cardPrice = number(card?.price)
  const leads = !joins && isFlagSet(preview.is_com_dis)

  // Platform rule: to find the discount tier, the new card's discount is subtracted once, not for each piece.
  // `vipdiscount` is subtracted, too, even if the buyer has no card.
  const reached = roundToCents(Math.max(0, goods - perPiece - Math.max(0, holderOff)) + cardPrice)
  const { title, tiers } = thresholdDiscount(preview)
  const passed = tiers.filter(
    ({ full_money }, at) => reached >= number(full_money) && (at === 0 || reached < number(tiers[at - 1].full_money)),
  )

  const off =
    perPiece * num +
    (holder ? Math.max(0, holderOff) : 0) +
    (withPoints ? number(preview.creditdiscount) : 0) +
    (leads ? number(preview.com_dis_price) : 0) +
    number(packet?.cut_money)
  const total = roundToCents(
    Math.max(0, goods - off) + (ships ? freight : 0) + cardPrice - number(passed.at(-1)?.cut_money),
  )

  const lines: [label: string, value: string, shown: unknown][] = [
    ['商品总金额', `¥${goods.toFixed(2)}`, !prize],
    ['运费', `¥${freight}`, ships],
    ['会员卡金额', String(card?.price), cardPrice > 0],
    ['会员优惠', `-${card ? roundToCents(perPiece * num) : holderOff}`, card || (holder && holderOff)],
    [`${credittext}抵扣`, `-${preview.creditdiscount}`, withPoints],
    ['团长优惠', `-${preview.com_dis_price}`, leads],
    ['红包减免', `-${packet?.cut_money}`, packet],
    ...passed.map((tier): [string, string, true] => [title, `满${tier.full_money}减${tier.cut_money}`, true]),
    [`使用${credittext}`, `${preview.credit ?? 0}${credittext}`, forPoints],
  ]
  return {
    total: total > 0 ? total.toFixed(2) : '0',
    lines: freight || !prize ? lines.flatMap(([label, value, shown]) => (shown ? { label, value } : [])) : [],
  }
}
