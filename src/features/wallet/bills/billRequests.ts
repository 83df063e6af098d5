import { navigationTo, openHome } from '@/app/links'
import type { usePage } from '@/app/usePage'
import { openCashier } from '@/parts/commonActions'
import type { Fields } from '@/platform/http'

/** For an action that may need a clerk: who isn't one is led to the home page. */
export const clerksOnly = { leads: { 非核销员: openHome } }

/**
 * Hands a bill in, and leads on: to the cashier, or to the success of what is paid by then. After anything else the page
 * asks anew by `refresh`: what lowered the bill may be gone.
 */
export async function payBill(page: ReturnType<typeof usePage>, fields: Fields, refresh: () => Promise<unknown>) {
  type Taken = string | number | { tid: string; plugin: string }
  const options = { ...clerksOnly, seenIn: '“待付款”', for: fields.sid, otherwise: refresh }
  const done = await page.post<Taken>('&p=halfcard&do=usePayOnline', fields, options)
  if (!done || !page.onTop) return
  const { data } = done
  if (typeof data !== 'object') return openCashier(data, 'halfcard')
  const { tid, plugin } = data
  navigationTo({ url: 'pages/subPages/paySuccess/paySuccess', query: { tid, plugin }, navType: 'rediRect' })
}
