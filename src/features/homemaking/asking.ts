import type { usePage } from '@/app/page'
import type { Fields } from '@/platform/http'

type Page = Pick<ReturnType<typeof usePage>, 'outcome' | 'onTop'>

/** Asks for what a page shows. Where the server refuses with one of these messages, the page leads on from it. */
export async function askOrLead<T>(page: Page, action: string, fields: Fields, leads: Record<string, () => unknown>) {
  const { done, refused, lost } = await page.outcome<T>(action, fields)
  lost?.tell()
  if (refused && page.onTop) leads[refused.message ?? '']?.()
  return done
}
