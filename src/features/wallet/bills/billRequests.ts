import { navigationTo, openHome } from '@/app/links'
import type { usePage } from '@/app/usePage'
import { openCashier } from '@/parts/commonActions'
import type { Fields } from '@/platform/http'

/** Opens the home page after the refusal 非核销员 (not a clerk). */
export const clerksOnly = { onRefusal: { 非核销员: openHome } }

/**
 * Submits a bill. Then opens the cashier, or the success page if the bill is already paid. After a refusal or a lost
 * response it calls `refresh`, because a discount may be gone.
 */
export async function payBill(page: ReturnType<typeof usePage>, fields: Fields, refresh: () => Promise<unknown>) {
  type Taken = string | number | { tid: string; plugin: string }
  const options = { ...clerksOnly, visibleIn: '“待付款”', for: fields.sid, onFailure: refresh }
  const done = await page.post<Taken>('&p=halfcard&do=usePayOnline', fields, options)
  if (!done || !page.onTop) return
  const { data } = done
  if (typeof data !== 'object') return openCashier(data, 'halfcard')
  const { tid, plugin } = data
  navigationTo({ url: 'pages/subPages/paySuccess/paySuccess', query: { tid, plugin }, navType: 'rediRect' })
}
