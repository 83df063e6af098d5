import { navigationTo } from '@/app/links'
import type { usePage } from '@/app/page'

/** Leads from a form to the list in which one finds what it has sent: back to it, or there in place of the form. */
export function toOwnList(page: ReturnType<typeof usePage>, url: string) {
  if (!page.onTop) return
  if (page.below()?.url === url) page.back()
  else navigationTo({ url, navType: 'rediRect' })
}
