import { reactive } from 'vue'
import { usePage } from '@/app/page'
import { itemsOf } from '@/app/values'
import type { Fields } from '@/platform/http'
import { type AdvertRecord, advertOf, type PageSettings, type Section, tidySection } from './designedPage'
import { prepare } from './sections'

/** A designed page that arrives in one reply. What it shows stays while it is asked for again. */
export function useWholePage() {
  const open = usePage()
  const designed = reactive({
    /** Missing until the page has come. */
    page: undefined as PageSettings | undefined,
    advert: undefined as AdvertRecord | undefined,
    sections: [] as Section[],
    failed: false,
    load,
  })
  let newest = 0

  async function load(fields: Fields = {}) {
    const question = ++newest
    const reply = await open.post<{ adv: unknown; page: PageSettings; item: Record<string, Section> }>(
      '&do=HomePage',
      fields,
    )
    const { adv, page, item } = reply?.data ?? {}
    const sections = itemsOf(item).map(tidySection)
    await prepare(sections)
    if (question !== newest) return
    if (!reply) {
      designed.failed = true
      return
    }
    Object.assign(designed, { page: page || {}, advert: advertOf(adv), sections, failed: false })
    open.title = page?.title
  }
  return designed
}
