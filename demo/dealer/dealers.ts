import { type Ask, Refusal, signedIn } from '../city/actions.ts'
import type { Account } from '../city/money.ts'
import { records } from '../city/records.ts'

/** Somebody who recommends things; the balance is the commission that can be withdrawn. */
export interface Dealer extends Account {
  mid: number
}

export const dealers = records((): Dealer[] => [{ mid: 1001, balance: 0, records: [] }])

/** The dealer who asks; everybody else is led to the application. */
export function asDealer(ask: Ask) {
  const member = signedIn(ask)
  const dealer = dealers(ask.city).find(({ mid }) => mid === member.mid)
  if (!dealer) throw new Refusal('请先申请成为推广员', { data: { url: 'pages/subPages/dealer/apply/apply' } })
  return { member, dealer }
}
