import { Refusal } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { getAvailablePoints, isValidOrder, type Order, placeOrder } from '../city/orders.ts'
import { type Purchase, pricePurchase } from './bill.ts'
import { createExpiryCheck } from './codes.ts'
import { checkQuotedPrice, rememberQuotedPrice } from './quotedPrices.ts'

/** Goods that a member has won, or can buy at an agreed price. */
interface AgreedPrice {
  goods: number
  price: number
}
type FindAgreedPrice = (city: City, member: Member, id: string) => AgreedPrice | undefined
const promises: Record<string, FindAgreedPrice> = {}

/**
 * Registers a function that returns what a member has won or agreed on. `field` is the field of the request that
 * contains its id: `specid` for a bargain, `drawid`, `callid` and `luckydrawid` for prizes.
 */
export const registerAgreedPrice = (field: 'specid' | 'drawid' | 'callid' | 'luckydrawid', keep: FindAgreedPrice) => {
  promises[field] = keep
}

export function parsePurchase(
  city: City,
  buyer: Member,
  fields: Record<string, string>,
): Purchase & { prize?: string } {
  const prize = (['drawid', 'callid', 'luckydrawid'] as const).find((field) => fields[field])
  const goods = prize ? city.goods(fields.id) : city.requireOnSale(fields.id)
  const num = Math.max(1, Math.floor(Number(fields.num)) || 1)
  const promised = prize ?? (goods.kind === 'bargain' && fields.specid ? 'specid' : undefined)
  // Prizes, bargains and goods for points use the first options: the buyer can't choose others.
  const first = goods.specs.map((spec) => spec.options[0].id)
  if (promised) {
    const kept = promises[promised]?.(city, buyer, fields[promised])
    if (kept?.goods !== goods.id) throw new Refusal(prize ? '没有找到这份奖品' : '没有找到这次砍价')
    return { goods, num: 1, options: first, agreed: kept.price, prize: prize && `${prize} ${fields[prize]}` }
  }
  const options = fields.specid ? fields.specid.split('_').map(Number) : goods.points ? first : []
  const gone = goods.deletedOptions.find(({ id }) => options.includes(id))
  if (gone) throw new Refusal(`“${gone.title}”已经没有了，请重新选择`)
  return {
    goods,
    num,
    options,
    alone: fields.buystatus === '2',
    group: Number(fields.groupid) || undefined,
  }
}

/** Returns a key for the purchase, and the price that the buyer pays for one piece. */
function quoteKeyAndPrice({ goods, num, options, alone }: Purchase, { offers }: ReturnType<typeof pricePurchase>) {
  return [`${goods.id} ${options} ${alone}`, roundToCents(offers.unit - offers.holderOff / num)] as const
}

/** Calculates the price of a purchase, and remembers that the buyer has seen it. */
export function quotePurchase(city: City, buyer: Member, purchase: Purchase) {
  const result = pricePurchase(city, buyer, purchase)
  rememberQuotedPrice(city, buyer, ...quoteKeyAndPrice(purchase, result))
  return result
}

export function orderPurchase(
  city: City,
  buyer: Member,
  purchase: Purchase,
  details: Omit<Parameters<typeof placeOrder>[2], 'items'>,
): Order {
  const { goods, num, options, alone, group } = purchase
  const result = pricePurchase(city, buyer, purchase)
  const { offers, bill, packet, card } = result
  checkQuotedPrice(city, buyer, ...quoteKeyAndPrice(purchase, result))
  // Without the chosen red packet or card, the total is higher than the buyer has seen.
  if ((purchase.packet && !packet) || (purchase.card && !card)) throw new Refusal('优惠有变动，请重新确认订单')
  if (!details.prize && getAvailablePoints(city, buyer) < goods.points * num) throw new Refusal('积分不足')
  if (details.prize && city.orders.some((one) => one.prize === details.prize && isValidOrder(one))) {
    throw new Refusal('奖品已经领取过了')
  }
  return placeOrder(city, buyer, {
    ...details,
    items: [{ goods, num, options, price: offers.unit }],
    bill,
    packet: packet?.id,
    card: card?.id,
    alone,
    group,
    available: createExpiryCheck(city),
  })
}
