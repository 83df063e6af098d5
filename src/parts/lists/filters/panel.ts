import { reactive } from 'vue'
import { type LooseList, toArray, type Value } from '@/app/values'
import { choiceTitle } from '@/parts/choices'

/** A filter option from the server. Its fields depend on the kind of filter. */
export interface FilterEntry {
  id?: Value
  name?: string
  title?: string
  val?: Value
  cate_one?: Value
  cate_two?: Value
  list?: FilterEntry[]
  select?: Value
}

export const allEntry: FilterEntry = { id: '0', name: '全部', title: '全部', list: [] }

/** Converts categories from the server, and their subcategories in `list`, into arrays. */
export const normalizeEntries = (entries: LooseList<FilterEntry>): FilterEntry[] =>
  toArray(entries).map((entry) => ({ ...entry, list: toArray(entry.list) }))

/** The selected values of all filters. Filters that the bar doesn't offer are missing. */
export interface FilterValues {
  /** `cate_one` is the category, `cate_two` is the subcategory. "0" or empty: all. */
  cate_one?: Value
  cate_two?: Value
  sort?: Value
  gneder?: Value
  /** A district of the agent's city. Empty: everywhere. */
  area?: Value
  /** A province, a city or a district. Empty: the whole country. */
  region?: Value
  /** Always three ids, one per industry level. Levels without a selection have an empty id. */
  industry?: Value[]
}

export interface ServerFilters {
  top?: LooseList<ServerFilterTab>
  class?: LooseList<FilterEntry>
  orders?: LooseList<FilterEntry>
  sort?: LooseList<FilterEntry>
  gneder?: LooseList<FilterEntry>
  /** `area` and `industry` are server actions. They load the districts of a city, and the industries of a level. */
  area?: string
  industry?: string
  [group: string]: unknown
}
interface ServerFilterTab {
  title: string
  subscript: string
  status: number
}

/** The panel of a tab in the filter bar. Each column depends on the selection in the column before it. */
export interface FilterPanel {
  /** The tab's title after a selection. */
  label: string
  columns: { entries: FilterEntry[]; chosen?: FilterEntry }[]
  /** Returns whether the selection is complete, so that the panel can close. */
  choose(entry: FilterEntry, column: number): boolean | Promise<boolean>
}

/** A filter with a single column. At the start, its first option is selected. */
export function useOptionFilter(report: (option: FilterEntry) => void) {
  const panel = reactive({
    label: '',
    columns: [] as FilterPanel['columns'],
    choose(option: FilterEntry) {
      report(option)
      panel.label = choiceTitle(option)
      panel.columns[0].chosen = option
      return true
    },
    start(options: LooseList<FilterEntry>) {
      const entries = toArray(options)
      panel.columns = [{ entries }]
      if (entries.length) panel.choose(entries[0])
    },
  })
  return panel
}
