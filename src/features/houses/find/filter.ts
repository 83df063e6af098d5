import type { Id } from '@/app/values'
import type { Choices } from '@/parts/choices'

/** What a list is narrowed by: an id, or bounds. An empty name stands for none. */
export interface FilterOption {
  name: string
  id?: Id
  min?: Id
  max?: Id
}

/** A panel of choices: the filter keeps the confirmed one under its name. */
export interface FilterOptionTab {
  name: 'price' | 'kind'
  title: string
  heading: string
  options: FilterOption[]
  bounds?: string[]
}

/** Choices of which each is a field of its own, together in the last panel. */
export interface FilterGroup {
  name: string
  title: string
  options: Choices
}

export interface HouseFilter {
  words: string
  /** Province, city and district. */
  region: Id[]
  price?: FilterOption
  kind?: FilterOption
  more: Record<string, Id>
  sort: number
}
export const newFilter = (): HouseFilter => ({ words: '', region: [], more: {}, sort: 1 })

/** A region as the actions ask for it: an empty text where nothing narrower was confirmed. */
export const regionFields = ([current_province = '', current_city = '', current_area = '']: Id[]) => ({
  current_province,
  current_city,
  current_area,
})
