import type { Actions } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { hasGoods, isValidOrder } from '../city/orders.ts'
import { type Dealer, findDealer, getCustomers, getIndirectCustomers, requireDealer } from './dealers.ts'

interface Level {
  id: number
  name: string
  /** Commission in per cent: `rate` for orders of customers, `groupRate` for orders of their customers. */
  rate: number
  groupRate: number
  /** Required values, in the order of `progressOf`. 0: no requirement. */
  needs: number[]
}
export const levels: Level[] = [
  { id: 1, name: '新芽推广员', rate: 5, groupRate: 1, needs: [0, 0, 0, 0, 0, 0] },
  { id: 2, name: '青澜推广员', rate: 6, groupRate: 1.5, needs: [20, 0, 3, 0, 0, 0] },
  { id: 3, name: '金牌推广员', rate: 8, groupRate: 2, needs: [500, 20, 0, 0, 3, 300] },
  { id: 4, name: '城市合伙人', rate: 10, groupRate: 3, needs: [5000, 100, 0, 20, 0, 1000] },
]

/**
 * Returns, in this order: settled commission, customers including indirect ones, direct customers, dealers among all of
 * them, dealers among the direct ones, and the value of the dealer's own orders.
 */
function progressOf(city: City, { mid, records }: Dealer) {
  const customers = getCustomers(city, mid)
  const all = [...customers, ...getIndirectCustomers(city, mid)]
  const dealersIn = (people: typeof all) => people.filter((one) => findDealer(city, one.mid)).length
  const bought = city.orders.filter((one) => one.buyer === mid && one.paid && isValidOrder(one) && hasGoods(one))
  return [
    records.reduce((sum, { amount, order }) => sum + (order ? amount : 0), 0),
    all.length,
    customers.length,
    dealersIn(all),
    dealersIn(customers),
    bought.reduce((sum, { price }) => sum + price, 0),
  ].map(roundToCents)
}

export function getDealerLevel(city: City, dealer: Dealer) {
  const progress = progressOf(city, dealer)
  return levels.findLast(({ needs }) => needs.every((need, at) => progress[at] >= need))!
}

/**
 * Returns the commission for a customer's order of `price`. Members who aren't dealers see what the first level earns.
 */
export function calculateCommission(city: City, member: Member | undefined, price: number) {
  const dealer = findDealer(city, member?.mid)
  return roundToCents((price * (dealer ? getDealerLevel(city, dealer) : levels[0]).rate) / 100)
}

export default {
  distribution: {
    disLvInfo(context) {
      const { city, fields } = context
      const { member, dealer } = requireDealer(context)
      const own = getDealerLevel(city, dealer)
      const { rate, groupRate, needs } = levels.find(({ id }) => String(id) === fields.id) ?? own
      const progress = progressOf(city, dealer)
      const conditions = needs.flatMap((need, at) => {
        const number = at || ''
        const missing = roundToCents(Math.max(0, need - progress[at]))
        return [
          [`flag${number}`, Number(need > 0)],
          [`upstandard${number}`, need],
          [`distance${number}`, missing],
        ]
      })
      return {
        ...(!fields.id && {
          lv_list: levels.map(({ id, name }) => ({ id: String(id), name })),
          dislevel: own.id,
          avatar: member.avatar,
          nickname: member.nickname,
        }),
        onecommission: rate,
        hierarchy: 2,
        twocommission: groupRate,
        ...Object.fromEntries(conditions),
      }
    },
  },
} satisfies Actions
