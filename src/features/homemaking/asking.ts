import type { usePage } from '@/app/page'
import type { Fields } from '@/platform/http'

type Page = ReturnType<typeof usePage>

/** Asks for what a page shows. Where the server refuses with one of these messages, the page leads on from it. */
export async function askOrLead<T>(
  page: Pick<Page, 'outcome' | 'onTop'>,
  action: string,
  fields: Fields,
  leads: Record<string, () => unknown>,
) {
  const { done, refused, lost } = await page.outcome<T>(action, fields)
  lost?.tell()
  if (refused && page.onTop) leads[refused.message ?? '']?.()
  return done
}

/**
 * Changes what a list shows, and then asks how it stands: behind a lost answer it may have changed, too. Gives the reply of
 * a success. `seenIn` is for what must not count twice.
 */
export async function change(page: Page, action: string, fields: Fields, refresh: () => unknown, seenIn?: string) {
  const { done, lost } = await page.outcome(action, fields, { seenIn })
  lost?.tell()
  if (done?.message) void page.showSuccess(done.message)
  if (done || lost) await refresh()
  return done
}
