import { reactive } from 'vue'
import { type Id, itemsOf, type Loose } from '@/app/values'
import { titleOf } from '@/parts/choices'

/** Something to choose, as the server sends it. Which fields it has depends on its list. */
export interface Entry {
  id?: Id
  name?: string
  title?: string
  val?: Id
  cate_one?: Id
  cate_two?: Id
  list?: Entry[]
  select?: Id
}

export const all: Entry = { id: '0', name: '全部', title: '全部', list: [] }

/** Classes, each with a list of what it falls into, however loosely they came. */
export const tidy = (entries: Loose<Entry>): Entry[] =>
  itemsOf(entries).map((entry) => ({ ...entry, list: itemsOf(entry.list) }))

/** What a list is narrowed by. Fields that the bar doesn't offer are missing. */
export interface Filter {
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
export interface SelectInfo {
  top?: Loose<Tab>
  class?: Loose<Entry>
  orders?: Loose<Entry>
  sort?: Loose<Entry>
  gneder?: Loose<Entry>
  /** Actions that list the districts of a city, and industries level by level. */
  area?: string
  industry?: string
  [group: string]: unknown
}
export interface Tab {
  title: string
  subscript: string
  status: number
}

/** What opens under a tab of the filter bar: columns, each of which depends on the choice before it. */
export interface Panel {
  /** What the tab reads once something has been chosen. */
  label: string
  columns: { entries: Entry[]; chosen?: Entry }[]
  /** Returns whether the choice is complete, so that the panel closes. */
  choose(entry: Entry, column: number): boolean | Promise<boolean>
}

/** A single list. It starts with its first option. */
export function useOptions(report: (option: Entry) => void) {
  const panel = reactive({
    label: '',
    columns: [] as Panel['columns'],
    choose(option: Entry) {
      report(option)
      panel.label = titleOf(option)
      panel.columns[0].chosen = option
      return true
    },
    start(options: Loose<Entry>) {
      const entries = itemsOf(options)
      panel.columns = [{ entries }]
      if (entries.length) panel.choose(entries[0])
    },
  })
  return panel
}
