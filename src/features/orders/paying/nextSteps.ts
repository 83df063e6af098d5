import type { NavType } from '@/app/links'

/** The outcome of a payment. "wechat" also stands for cloud pay, and for the part that the balance didn't cover. */
export type PaymentResult = 'balance' | 'voucher' | 'wechat' | 'refused' | 'unsure'

interface NextStep {
  after: PaymentResult
  /** The query parameters of the cashier. A missing parameter matches any value. */
  plugin?: string
  types?: string
  page?: string
  /** Shows 支付成功 (paid) before the next page opens. */
  showSuccess?: true
  /** Without `to`, the user goes back to the page that opened the cashier. */
  to?: string
  navType?: NavType
}

// Platform rule: payments from the balance lead to the company services, and so do most payments with vouchers. That
// page replaces the cashier, because going back would open a cashier that is done.
const serviceOrders = { to: 'pages/daiban/dborder/indexx', navType: 'rediRect' } as const
const unlocked = { types: '1', page: 'postDetails' }
const topUp = { types: '1', page: '', plugin: 'mobilerecharge' }

/**
 * The page that follows a payment: the first matching row counts. The last row of each outcome matches every order.
 *
 * The plugins: pocket (posts), house, hotel, housekeep, dating, yellowpage, citycard, store, opencard (membership
 * card), halfcard (a store's bill), taxipay, citydelivery (takeout), mobilerecharge (phone top-up), member (recharge),
 * attestation (deposits). Goods, jobs and trips have other names, which come from the server.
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

  // The outcome is unknown, so open the list with paid and unpaid orders.
  { after: 'unsure', to: 'pages/subPages/orderList/orderList', navType: 'reLaunch' },
]

const keys = ['plugin', 'types', 'page'] as const

/** `query` has the query parameters of the cashier. */
export const nextStepAfter = (ending: PaymentResult, query: Record<string, string>) =>
  nextSteps.find(
    (row) => row.after === ending && keys.every((key) => row[key] === undefined || row[key] === (query[key] ?? '')),
  )!
