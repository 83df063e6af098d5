/** What a member can have: yuan, points, and exchange vouchers for so many yuan. */
export type Currency = 'balance' | 'points' | 'vouchers'

/** A change in one of them. */
export interface AccountEntry {
  kind: Currency
  amount: number
  text: string
  time: number
  /** What it was paid for, and what the platform keeps of it. */
  order?: number
  fee?: number
}

/** A member or a store: what it has, and how it came to that. */
export interface Account {
  balance: number
  points?: number
  vouchers?: number
  records: AccountEntry[]
}

/** Yuan without the dust of binary fractions. */
export const roundToCents = (yuan: number) => Math.round(yuan * 100 + Math.sign(yuan) * 1e-6) / 100

/** The only way in which a balance or points change: every change leaves a record. */
export function credit(
  account: Account,
  amount: number,
  text: string,
  time: number,
  kind: Currency = 'balance',
  more: Pick<AccountEntry, 'order' | 'fee'> = {},
) {
  if (!amount) return
  account[kind] = roundToCents((account[kind] ?? 0) + amount)
  account.records.unshift({ kind, amount: roundToCents(amount), text, time, ...more })
}
