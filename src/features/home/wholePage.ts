/*
 * Turns one reply into the settings, advert and sections of a page, and names the open page after
 * the settings. `fields` is awaited before the request because it may have to ask the server
 * itself.
 */
import { watch } from 'vue'
import { type Ask, useLoad } from '@/app/load'
import { usePage } from '@/app/usePage'
import { itemsOf } from '@/app/values'
import type { Fields } from '@/platform/http'
import { advertOf, type PageSettings, type Section, tidySection } from './designedPage'
import { prepare } from './sections'

interface Reply {
  adv: unknown
  page: PageSettings
  item: Record<string, Section>
}

/** A designed page that arrives in one reply; `fields` say which. */
export function useWholePage(fields: (ask: Ask) => Fields | Promise<Fields | undefined>, untitled?: string) {
  const open = usePage()
  const designed = useLoad(async (ask) => {
    const which = await fields(ask)
    const reply = which && (await ask<Reply>('&do=HomePage', which))
    // Reached with nothing when `fields` gave nothing or the request brought no reply.
    if (!reply) return
    const { adv, page, item } = reply.data ?? {}
    const sections = itemsOf(item).map(tidySection)
    // Has to finish before the return, so that nobody receives sections that aren't prepared yet.
    await prepare(sections)
    return { settings: page || {}, advert: advertOf(adv), sections }
  })
  watch(
    () => designed.data.settings,
    (settings) => {
      open.title = settings?.title || untitled
    },
  )
  return designed
}
