import { inject, type ShallowRef, shallowRef } from 'vue'
import { lookUp } from '@/app/values'
import { type OpenPage, pageKey } from '@/platform/pageStack'

/** What stands for each kind of offer that a store can have, and its colour. */
const kinds: Record<string, [letter: string, colour: string]> = {
  active: ['抢', '#d93a3f'],
  coupon: ['券', '#c4601a'],
  fightgroup: ['拼', '#a83f91'],
  groupon: ['团', '#23794a'],
  halfcard: ['卡', '#8a6516'],
  packages: ['礼', '#b93a60'],
  bargain: ['砍', '#2f6cc4'],
  activity: ['活', '#0f7f86'],
}

/** A store's offers by their kind; where it has none of a kind, the server may send empty text. */
export type StoreOffers = Record<string, { name?: string } | '' | null> | unknown[] | '' | null

/** The offers in the server's order. One of a kind that isn't known has no letter. */
export function listOffers(goods?: StoreOffers) {
  const known = Object.entries((goods || {}) as Record<string, { name?: string } | ''>).filter(([, offer]) => offer)
  return known.map(([kind, offer]) => {
    const [letter, colour] = lookUp(kinds, kind) ?? []
    return { kind, letter, colour, name: (offer as { name?: string }).name }
  })
}

const unfolded = new WeakMap<OpenPage, ShallowRef<string | undefined>>()

/** The store whose offers are unfolded: one of a page, however many lists the page has. */
export function useExpandedStore() {
  const page = inject(pageKey)!
  if (!unfolded.has(page)) unfolded.set(page, shallowRef())
  return unfolded.get(page)!
}
