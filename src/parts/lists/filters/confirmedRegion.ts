import { computed, reactive, shallowRef } from 'vue'
import { findRegionPath, regions } from '@/app/regions'
import { appState } from '@/app/state'
import { type Id, isOneOf } from '@/app/values'
import type { FilterEntry, FilterPanel } from './panel'

/** The entry that clears the choice in its column. */
const any: FilterEntry = { name: '不限' }

/**
 * A province, a city in it, a district of that. A choice counts once it is confirmed: then `report` gets the ids of all
 * three, as far as they are chosen.
 */
export function useConfirmedRegionFilter(report: (ids: Id[]) => void) {
  /** The narrowest region that is picked in the open panel, and the last one that took effect. */
  const picked = shallowRef<Id>()
  const settled = shallowRef<Id>()
  // Platform rule: the heading names the agent's region from the start, while the list isn't narrowed to any.
  let counts = false
  const pathOf = (id?: Id) => findRegionPath(id ?? appState.agent?.areaid, regions.value)
  const path = computed(() => pathOf(picked.value))

  function settle(id?: Id) {
    picked.value = settled.value = id
    report(counts ? path.value.map(({ id }) => id) : [])
  }

  /**
   * Each column has a list of its own, which stays the same while another choice is made in that column: so it doesn't
   * scroll back to its top.
   */
  const below = (column: number) => {
    const above = computed(() => path.value[column - 1])
    return computed(() => (above.value?.children?.length ? [any, ...above.value.children] : []))
  }
  const lists = [regions, below(1), below(2)]

  return reactive({
    columns: computed(() =>
      lists.map(({ value: entries }, column): FilterPanel['columns'][0] => ({
        entries,
        chosen: path.value[column] ?? any,
      })),
    ),
    nameOf: (open: boolean) => (open ? path.value : pathOf(settled.value)).at(-1)?.name,
    choose(entry: FilterEntry, column: number) {
      if (entry !== any) {
        picked.value = entry.id
        return
      }
      const { id } = path.value[column - 1]
      counts ||= !isOneOf(id, pathOf(settled.value).at(-1)?.id)
      settle(id)
    },
    confirm() {
      counts = true
      settle(path.value.at(-1)?.id)
    },
    reset() {
      counts = false
      settle()
    },
  })
}
