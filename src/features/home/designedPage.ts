import type { InjectionKey } from 'vue'
import { hasValue, toArray } from '@/app/values'

/** A page that the operators lay out: settings, perhaps a popup advert, and an ordered list of sections. */
export interface PageSettings {
  title?: string
  /** Address of music that plays behind the page. */
  music?: string
  background?: string
  /** The number 1: the home page offers red packets. */
  redpackflag?: unknown
  /** The lines and links at the foot of the home page. */
  copytext?: string[] | null
  copyurl?: { text: string; url: string }[] | null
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

/** Whether lists among the sections grow when the page reaches its end; not where a list of the page's own does below. */
export const infiniteScrollKey: InjectionKey<boolean> = Symbol('infiniteScroll')

/** A page without an advert has none, an empty text or an empty list. */
export const parseAdvert = (adv: unknown) =>
  toArray(adv as Record<string, unknown>).length ? (adv as AdvertRecord) : undefined

/** A length that an operator has set: 1 is two parts of 750 of the frame's width. */
export const cssLength = (value: unknown, parts = 2) => `calc(${(Number(value) || 0) * parts} * var(--u))`

/** A length in px that an operator has set; undefined without one. */
export const px = (value: unknown) => (hasValue(value) ? `${Number(value) || 0}px` : undefined)

/** Pictures of these keep a shape that only they know. */
const shapedByPictures = /^(picture|pictures|picturew[236]?|.*_goods3|fightgroup_goods4)$/

/** Ends when such pictures have arrived, so that a section shown then has its full height at once. */
export async function preloadPictures({ id, data }: Section) {
  if (!shapedByPictures.test(id)) return
  const addresses = toArray<{ imgurl?: string; logo?: string }>(data).map((item) => item.imgurl || item.logo)
  await Promise.all(addresses.map((address) => address && loadImage(address)))
}

const loadImage = (src: string) =>
  new Promise((done) => Object.assign(new Image(), { onload: done, onerror: done, src }))
