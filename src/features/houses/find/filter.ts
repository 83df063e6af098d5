import type { Value } from '@/app/values'
import type { Choices } from '@/parts/choices'

/** A filter value with an id or a range. The option 不限 (any) has neither. */
export interface FilterOption {
  name: string
  id?: Value
  min?: Value
  max?: Value
}

/** A filter panel. `HouseFilter` stores the confirmed option under `name`. */
export interface FilterOptionTab {
  name: 'price' | 'kind'
  title: string
  heading: string
  options: FilterOption[]
  bounds?: string[]
}

/** A group of options in the panel 更多 (more). `name` is the field in the request. */
export interface FilterGroup {
  name: string
  title: string
  options: Choices
}

export interface HouseFilter {
  words: string
  /** Ids of the province, city and district. */
  region: Value[]
  price?: FilterOption
  kind?: FilterOption
  more: Record<string, Value>
  sort: number
}
export const newFilter = (): HouseFilter => ({ words: '', region: [], more: {}, sort: 1 })

export const regionFields = ([current_province = '', current_city = '', current_area = '']: Value[]) => ({
  current_province,
  current_city,
  current_area,
})
