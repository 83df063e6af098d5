/*
 * Fetches a page's settings, advert and sections together and hands them out as one load. The
 * caller's `fields` runs first and may itself fetch something; what it returns goes out with the
 * page request. A separate watcher then carries the title of the loaded settings over to the open
 * page.
 */
import { watch } from 'vue'
import { type FetchData, useLoad } from '@/app/load'
import { usePage } from '@/app/usePage'
import { toArray } from '@/app/values'
import type { Fields } from '@/platform/http'
import { normalizeSection, type PageSettings, parseAdvert, type Section } from './designedPage'
import { loadSectionComponents } from './sections'

interface Reply {
  adv: unknown
  page: PageSettings
  item: Record<string, Section>
}

/** Loads a designed page with a single request. `fields` returns the request fields that select the page. */
export function useDesignedPage(
  fields: (fetchData: FetchData) => Fields | Promise<Fields | undefined>,
  untitled?: string,
) {
  const currentPage = usePage()
  const designed = useLoad(async (fetchData) => {
    const which = await fields(fetchData)
    const reply = which && (await fetchData<Reply>('&do=HomePage', which))
    // Without fields no request is sent; then, as without a reply, the load yields nothing.
    if (!reply) return
    const { adv, page, item } = reply.data ?? {}
    const sections = toArray(item).map(normalizeSection)
    await loadSectionComponents(sections)
    return { settings: page || {}, advert: parseAdvert(adv), sections }
  })
  watch(
    () => designed.data.settings,
    (settings) => {
      // `||` also replaces an empty title with `untitled`.
      currentPage.title = settings?.title || untitled
    },
  )
  return designed
}
