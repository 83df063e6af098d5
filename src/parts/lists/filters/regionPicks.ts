import { computed, reactive, shallowRef } from 'vue'
import { pathTo, regions } from '@/app/regions'
import type { Id } from '@/app/values'
import { read } from '@/platform/storage'
import type { Entry, Panel } from './panel'

/** Lifts the choice in its column. */
const any: Entry = { name: '不限' }

/**
 * A province, a city in it, a district of that. What is picked counts once it is confirmed: `report` gets the ids from the
 * province down.
 */
export function useRegionPicks(report: (ids: Id[]) => void) {
  const own = read('agencyData')?.areaid
  /** The narrowest region that is picked, and the one that the closed panel stands for. */
  const picked = shallowRef<Id | undefined>(own)
  const settled = shallowRef(picked.value)
  /** The agent's region is picked from the start, but narrows nothing before the user has chosen. */
  let counts = false
  const path = computed(() => pathTo(picked.value, regions.value))

  function settle(id?: Id) {
    picked.value = settled.value = id
    report(counts ? path.value.map(({ id }) => id) : [])
  }

  /** A column stays the same list while another choice is made in it, so that it keeps its place. */
  const below = (column: number) => {
    const above = computed(() => path.value[column - 1])
    return computed(() => (above.value?.children?.length ? [any, ...above.value.children] : []))
  }
  const lists = [regions, below(1), below(2)]

  return reactive({
    columns: computed(() =>
      lists.map(({ value: entries }, column): Panel['columns'][0] => ({ entries, chosen: path.value[column] ?? any })),
    ),
    nameOf: (open: boolean) => (open ? path.value : pathTo(settled.value, regions.value)).at(-1)?.name,
    choose(entry: Entry, column: number) {
      if (entry !== any) {
        picked.value = entry.id
        return
      }
      counts ||= picked.value !== settled.value
      settle(path.value[column - 1].id)
    },
    confirm() {
      counts = true
      settle(picked.value)
    },
    reset() {
      counts = false
      settle(own)
    },
  })
}
