import { navigationTo, toHome } from '@/app/links'
import type { usePage } from '@/app/page'
import { toCashier } from '@/parts/handoffs'
import type { Fields } from '@/platform/http'
import { urlEncode } from '@/platform/query'

type Page = ReturnType<typeof usePage>

/** Posts an action that may need a clerk, and waits for its success. Who isn't one is led to the home page. */
export const asClerk = <T>(page: Page, action: string, fields: Fields, seenIn?: string) =>
  page.post<T>(action, fields, { seenIn, leads: { 非核销员: toHome } })

/** Hands a bill in, and leads on: to the cashier, or to the success of what is paid by then. */
export async function payBill(page: Page, fields: Fields) {
  const reply = await asClerk<string | number | { tid: string; plugin: string }>(
    page,
    '&p=halfcard&do=usePayOnline',
    fields,
    '消费记录',
  )
  if (!reply || !page.onTop) return
  const { data } = reply
  if (typeof data !== 'object') return toCashier(data, 'halfcard')
  const { tid, plugin } = data
  navigationTo({ url: `pages/subPages/paySuccess/paySuccess?${urlEncode({ tid, plugin })}`, navType: 'rediRect' })
}
