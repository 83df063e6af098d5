import type { InjectionKey } from 'vue'
import { hasValue, toArray } from '@/app/values'

export interface PageSettings {
  title?: string
  /** URL of the background music. */
  music?: string
  background?: string
  /** If this is the number 1, the home page offers red packets. */
  redpackflag?: unknown
  /** `copytext` and `copyurl` are the lines and links in the footer of the home page. */
  copytext?: string[] | null
  copyurl?: { text: string; url: string }[] | null
}

/** `id` is the type of the section. The content of the other fields depends on it. */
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
  params?: null | {
    showtype?: string
    showtime?: number | string
    style?: string
    autoclose?: number | string
    canclose?: number | string
  }
  style?: null | { background?: string; opacity?: number | string }
  data?: Record<string, { imgurl: string; linkurl?: string; click?: number | string }> | ''
}

/** The server leaves empty records out or sends them as "" or []. */
export function normalizeSection(section: Section): Section {
  return { ...section, params: section.params || {}, style: section.style || {} }
}

/** Whether lists in sections load more rows at the end of the page. False if the page has a list of its own below. */
export const infiniteScrollKey: InjectionKey<boolean> = Symbol('infiniteScroll')

/** Without an advert, the server sends an empty text or an empty list. */
export const parseAdvert = (adv: unknown) =>
  toArray(adv as Record<string, unknown>).length ? (adv as AdvertRecord) : undefined

/** Returns a length that an operator has set. The unit is `parts` / 750 of the page's width. */
export const cssLength = (value: unknown, parts = 2) => `calc(${(Number(value) || 0) * parts} * var(--u))`

export const px = (value: unknown) => (hasValue(value) ? `${Number(value) || 0}px` : undefined)

/** Sections whose height depends on the shape of their pictures. */
const shapedByPictures = /^(picture|pictures|picturew[236]?|.*_goods3|fightgroup_goods4)$/

/** Loads the pictures before the section is shown, if its height depends on them. */
export async function preloadPictures({ id, data }: Section) {
  if (!shapedByPictures.test(id)) return
  const addresses = toArray<{ imgurl?: string; logo?: string }>(data).map((item) => item.imgurl || item.logo)
  await Promise.all(addresses.map((address) => address && loadImage(address)))
}

const loadImage = (src: string) =>
  new Promise((done) => Object.assign(new Image(), { onload: done, onerror: done, src }))
