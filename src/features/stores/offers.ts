import { inject, type ShallowRef, shallowRef } from 'vue'
import { lookUp } from '@/app/values'
import { type OpenPage, pageKey } from '@/platform/pageStack'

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

/** A store's offers by kind. A kind without an offer may hold empty text. */
export type StoreOffers = Record<string, { name?: string } | '' | null> | unknown[] | '' | null

/**
 * Returns the offers in the server's order, with the letter and the colour of their badges. Unknown kinds have neither.
 */
export function listOffers(goods?: StoreOffers) {
  const known = Object.entries((goods || {}) as Record<string, { name?: string } | ''>).filter(([, offer]) => offer)
  return known.map(([kind, offer]) => {
    const [letter, colour] = lookUp(kinds, kind) ?? []
    return { kind, letter, colour, name: (offer as { name?: string }).name }
  })
}

const unfolded = new WeakMap<OpenPage, ShallowRef<string | undefined>>()

/** Returns the store whose offers are expanded. All lists of a page share it, so only one store is expanded. */
export function useExpandedStore() {
  const page = inject(pageKey)!
  if (!unfolded.has(page)) unfolded.set(page, shallowRef())
  return unfolded.get(page)!
}
