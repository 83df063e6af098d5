import type { NavType } from '@/app/links'

/** How a payment ended. "wechat" also stands for cloud pay and for the rest that a balance didn't cover. */
export type PaymentResult = 'balance' | 'voucher' | 'wechat' | 'refused' | 'unsure'

interface NextStep {
  after: PaymentResult
  /** What the cashier was opened with; what isn't named here may be anything. */
  plugin?: string
  types?: string
  page?: string
  /** The success is told before the page is left. */
  showSuccess?: true
  /** Missing: back to the page that opened the cashier. */
  to?: string
  navType?: NavType
}

// Platform rule: all that is paid from the balance leads to the company services, and most that vouchers pay.
// That page takes the place of the cashier: its links load the app anew, and going back would open a cashier that is done.
const serviceOrders = { to: 'pages/daiban/dborder/indexx', navType: 'rediRect' } as const
const unlocked = { types: '1', page: 'postDetails' }
const topUp = { types: '1', page: '', plugin: 'mobilerecharge' }

/**
 * Where each payment leads: the first row that fits. An order of any plugin without a row of its own takes the last.
 *
 * The plugins: pocket (posts), house, hotel, housekeep, dating, yellowpage, citycard, store, opencard (membership card),
 * halfcard (a store's bill), taxipay, citydelivery (takeout), mobilerecharge (phone top-up), member (recharge),
 * attestation (deposits), and whatever word the server gives for goods, jobs and trips.
 */
const nextSteps: NextStep[] = [
  { after: 'balance', showSuccess: true, ...serviceOrders },

  { after: 'voucher', ...unlocked, showSuccess: true },
  { after: 'voucher', ...topUp, showSuccess: true, ...serviceOrders },
  { after: 'voucher', types: '1', ...serviceOrders },
  { after: 'voucher', showSuccess: true, ...serviceOrders },

  { after: 'wechat', ...unlocked, showSuccess: true },
  {
    after: 'wechat',
    ...topUp,
    showSuccess: true,
    to: 'pages/subPages2/voucherCenter/phoneOrders',
    navType: 'rediRect',
  },
  { after: 'wechat', to: 'pages/subPages/paySuccess/paySuccess?tid=<tid>', navType: 'rediRect' },

  {
    after: 'refused',
    plugin: 'mobilerecharge',
    to: 'pages/subPages2/voucherCenter/voucherCenter',
    navType: 'rediRect',
  },
  { after: 'refused', to: 'pages/subPages/orderList/orderList?type=0', navType: 'reLaunch' },

  // It stands among the paid orders, or among those that wait for their money.
  { after: 'unsure', to: 'pages/subPages/orderList/orderList', navType: 'reLaunch' },
]

const keys = ['plugin', 'types', 'page'] as const

/** What follows when a payment has ended so; `query` is what the cashier was opened with. */
export const nextStepAfter = (ending: PaymentResult, query: Record<string, string>) =>
  nextSteps.find(
    (row) => row.after === ending && keys.every((key) => row[key] === undefined || row[key] === (query[key] ?? '')),
  )!
