/** `balance` and `vouchers` (exchange vouchers) are amounts in yuan. */
export type Currency = 'balance' | 'points' | 'vouchers'

interface AccountEntry {
  kind: Currency
  amount: number
  text: string
  time: number
  /** The id of the order that was paid or of the withdrawal, and the fee that the platform keeps. */
  order?: number
  payout?: number
  fee?: number
}

/** The account of a member or a store. `records` lists every change. */
export interface Account {
  balance: number
  points?: number
  vouchers?: number
  records: AccountEntry[]
}

/** The small offset corrects binary fractions: 1.005 * 100 is 100.49999999999999. */
export const roundToCents = (yuan: number) => Math.round(yuan * 100 + Math.sign(yuan) * 1e-6) / 100

/** Changes a balance or points, and records the change. Don't change them directly. */
export function credit(
  account: Account,
  amount: number,
  text: string,
  time: number,
  kind: Currency = 'balance',
  more: Pick<AccountEntry, 'order' | 'payout' | 'fee'> = {},
) {
  if (!amount) return
  account[kind] = roundToCents((account[kind] ?? 0) + amount)
  account.records.unshift({ kind, amount: roundToCents(amount), text, time, ...more })
}
