import { roundToCents } from '@/app/money'

/** A store's terms for bills paid with the membership card. Any field may be missing. */
export interface BillTerms {
  /** In tenths of the price: with 8.5 the customer pays 85%. */
  discount: number | string
  /** Share of the discounted amount that points may pay: 0.1 is 10%. */
  payinrate: number | string
  /** `payintegral`: points per yuan. `memberintegral`: the member's points. */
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
  /** Part of `amount` that gets no discount. */
  excluded?: number | string
  packet?: { full_money?: number | string; cut_money?: number | string }
  withPoints?: boolean
  privilege?: boolean
}

const number = (value: unknown) => Number(value) || 0
const atLeast0 = (yuan: number) => Math.max(0, roundToCents(yuan))

/** Returns the discount in tenths of the price. Without a discount (0, null, "" or missing) it is 10: the full price. */
export const getDiscount = ({ discount }: Partial<BillTerms>) => number(discount) || 10

/** Calculates the total of a bill and its reductions, by the same rules as the server. */
export function calculateBill(
  terms: Partial<BillTerms>,
  { amount, excluded, packet, withPoints, privilege }: BillChoice,
) {
  const whole = number(amount)
  const apart = number(excluded)
  const discounted = roundToCents(((whole - apart) * getDiscount(terms)) / 10 + apart)

  const offered = roundToCents(discounted * number(terms.payinrate))
  const covered = number(terms.payintegral)
    ? roundToCents(number(terms.memberintegral) / number(terms.payintegral))
    : offered
  // Platform rule: when a clerk records a privilege, the page offers to pay with points, but the total never changes.
  const points = privilege ? offered : Math.min(offered, covered)
  const takesPacket = packet !== undefined && discounted >= number(packet.full_money)
  const tier = Object.values(terms.fullreducelist?.list || []).find(
    ({ full_money }) => discounted >= number(full_money),
  )

  const afterPoints = discounted - (withPoints && !privilege ? points : 0)
  const afterPacket = atLeast0(afterPoints - (takesPacket ? number(packet.cut_money) : 0))
  return {
    discounted,
    /** Yuan saved by the card's discount. */
    saved: roundToCents(whole - discounted),
    /** Yuan that points can pay. */
    points,
    takesPacket,
    reduction: whole && tier ? number(tier.cut_money) : 0,
    total: atLeast0(afterPacket - number(tier?.cut_money)),
  }
}
