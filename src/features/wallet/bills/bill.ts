import { roundToCents } from '@/app/money'

/** What a store says of bills that are paid there with the membership card. Any field may be missing. */
export interface BillTerms {
  /** In tenths of the price: 8.5 leaves 85 of 100 to pay. */
  discount: number | string
  /** The part of the discounted amount that points may pay. */
  payinrate: number | string
  /** Points that make a yuan, and how many the member has. */
  payintegral: number | string
  memberintegral: number | string
  fullreducelist: { title?: string; list?: Tier[] }
}

interface Tier {
  full_money: number | string
  cut_money: number | string
}

interface BillChoice {
  amount: number | string
  /** What takes no discount. */
  excluded?: number | string
  packet?: { full_money?: number | string; cut_money?: number | string }
  withPoints?: boolean
  privilege?: boolean
}

const number = (value: unknown) => Number(value) || 0
const atLeast0 = (yuan: number) => Math.max(0, roundToCents(yuan))

/** What a bill costs, and what takes something off. The server charges by the same rules. */
export function calculateBill(
  terms: Partial<BillTerms>,
  { amount, excluded, packet, withPoints, privilege }: BillChoice,
) {
  const discount = terms.discount === undefined || terms.discount === '' ? 10 : number(terms.discount)
  const whole = number(amount)
  const apart = number(excluded)
  const discounted = roundToCents(((whole - apart) * discount) / 10 + apart)

  const offered = roundToCents(discounted * number(terms.payinrate))
  const covered = number(terms.payintegral)
    ? roundToCents(number(terms.memberintegral) / number(terms.payintegral))
    : offered
  // Platform rule: whoever records a privilege is offered points that are never taken off.
  const points = privilege ? offered : Math.min(offered, covered)
  const takesPacket = packet !== undefined && discounted >= number(packet.full_money)
  const tier = Object.values(terms.fullreducelist?.list || []).find(
    ({ full_money }) => discounted >= number(full_money),
  )

  const afterPoints = discounted - (withPoints && !privilege ? points : 0)
  const afterPacket = atLeast0(afterPoints - (takesPacket ? number(packet.cut_money) : 0))
  return {
    discounted,
    /** What the card saves. */
    saved: roundToCents(whole - discounted),
    /** How much points can pay. */
    points,
    takesPacket,
    reduction: whole && tier ? number(tier.cut_money) : 0,
    total: atLeast0(afterPacket - number(tier?.cut_money)),
  }
}
