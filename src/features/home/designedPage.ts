import { itemsOf } from '@/app/values'

/** A page that the operators lay out: settings, perhaps a popup advert, and an ordered list of sections. */
export interface PageSettings {
  title?: string
  /** Address of music that plays behind the page. */
  music?: string
  background?: string
  /** The lines and links at the foot of the home page. */
  copytext?: string[]
  copyurl?: { text: string; url: string }[]
}

/** One section. `id` says what it draws; what the other fields hold depends on it. */
export interface Section {
  id: string
  // biome-ignore-start lint/suspicious/noExplicitAny: the fields differ with each kind of section
  params: Record<string, any>
  style: Record<string, any>
  data: any
  // biome-ignore-end lint/suspicious/noExplicitAny: as above
  [field: string]: unknown
}

export interface AdvertRecord {
  id: string | number
  params?: {
    showtype?: string
    showtime?: number | string
    style?: string
    autoclose?: number | string
    canclose?: number | string
  }
  style?: { background?: string; opacity?: number | string }
  data?: Record<string, { imgurl: string; linkurl?: string; click?: number | string }> | ''
}

/** The server leaves empty records out or sends them as "" or []. */
export function tidySection(section: Section): Section {
  return { ...section, params: section.params || {}, style: section.style || {} }
}

/** A page without an advert has none, an empty text or an empty list. */
export const advertOf = (adv: unknown) =>
  itemsOf(adv as Record<string, unknown>).length ? (adv as AdvertRecord) : undefined

/** A length that an operator has set: 1 is two parts of 750 of the frame's width. */
export const length = (value: unknown, parts = 2) => `calc(${(Number(value) || 0) * parts} * var(--u))`
