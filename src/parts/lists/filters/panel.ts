import { reactive } from 'vue'
import { type Id, type LooseList, toArray } from '@/app/values'
import { choiceTitle } from '@/parts/choices'

/** Something to choose, as the server sends it. Which fields it has depends on its list. */
export interface FilterEntry {
  id?: Id
  name?: string
  title?: string
  val?: Id
  cate_one?: Id
  cate_two?: Id
  list?: FilterEntry[]
  select?: Id
}

export const allEntry: FilterEntry = { id: '0', name: '全部', title: '全部', list: [] }

/** Classes, each with a list of what it falls into, however loosely they came. */
export const normalizeEntries = (entries: LooseList<FilterEntry>): FilterEntry[] =>
  toArray(entries).map((entry) => ({ ...entry, list: toArray(entry.list) }))

/** What a list is narrowed by. Fields that the bar doesn't offer are missing. */
export interface FilterValues {
  /** A class and a narrower one in it; "0" or empty for all. */
  cate_one?: Id
  cate_two?: Id
  sort?: Id
  gneder?: Id
  /** A district of the agent's city; empty for everywhere. */
  area?: Id
  /** A province, city or district; empty for the whole country. */
  region?: Id
  /** An industry, level by level; three ids, empty where nothing narrower was chosen. */
  industry?: Id[]
}

/** The filters that the server keeps for a list. */
export interface ServerFilters {
  top?: LooseList<FilterTab>
  class?: LooseList<FilterEntry>
  orders?: LooseList<FilterEntry>
  sort?: LooseList<FilterEntry>
  gneder?: LooseList<FilterEntry>
  /** Actions that list the districts of a city, and industries level by level. */
  area?: string
  industry?: string
  [group: string]: unknown
}
export interface FilterTab {
  title: string
  subscript: string
  status: number
}

/** What opens under a tab of the filter bar: columns, each of which depends on the choice before it. */
export interface FilterPanel {
  /** What the tab reads once something has been chosen. */
  label: string
  columns: { entries: FilterEntry[]; chosen?: FilterEntry }[]
  /** Returns whether the choice is complete, so that the panel closes. */
  choose(entry: FilterEntry, column: number): boolean | Promise<boolean>
}

/** A single list. It starts with its first option. */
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
