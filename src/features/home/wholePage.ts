import { reactive } from 'vue'
import { usePage } from '@/app/page'
import type { Fields } from '@/platform/http'
import { type AdvertRecord, advertOf, itemsOf, type PageSettings, type Section, tidySection } from './designedPage'
import { prepare } from './sections'

/** A designed page that arrives in one reply. What it shows stays while it is asked for again. */
export function useWholePage() {
  const { post } = usePage()
  const designed = reactive({
    page: {} as PageSettings,
    advert: undefined as AdvertRecord | undefined,
    sections: [] as Section[],
    /** The first request has ended, with a page or without. */
    revealed: false,
    load,
  })

  async function load(fields: Fields = {}) {
    const reply = await post<{ adv: unknown; page: PageSettings; item: Record<string, Section> }>(
      '&do=HomePage',
      fields,
    )
    if (reply) {
      const sections = itemsOf(reply.data.item).map(tidySection)
      await prepare(sections)
      Object.assign(designed, { page: reply.data.page || {}, advert: advertOf(reply.data.adv), sections })
    }
    designed.revealed = true
  }
  return designed
}
