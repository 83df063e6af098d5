import { computed, reactive, shallowRef } from 'vue'
import { findRegionPath, regions } from '@/app/regions'
import { appState } from '@/app/state'
import { isOneOf, type Value } from '@/app/values'
import type { FilterEntry, FilterPanel } from './panel'

/** The option 不限 (no limit) removes the selection in its column. */
const any: FilterEntry = { name: '不限' }

/**
 * A filter for province, city and district. It takes effect when the user confirms it. Then `report` receives the
 * selected ids, starting with the province.
 */
export function useConfirmedRegionFilter(report: (ids: Value[]) => void) {
  /** `picked` is the region that is selected in the open panel. `settled` is the last region that took effect. */
  const picked = shallowRef<Value>()
  const settled = shallowRef<Value>()
  // Platform rule: at the start, the tab shows the agent's region, although the list isn't filtered by region.
  // `isFiltering` is false until the user selects a region.
  let isFiltering = false
  const pathOf = (id?: Value) => findRegionPath(id ?? appState.agent?.areaid, regions.value)
  const path = computed(() => pathOf(picked.value))

  function settle(id?: Value) {
    picked.value = settled.value = id
    report(isFiltering ? path.value.map(({ id }) => id) : [])
  }

  /**
   * Each column has its own computed list. This list doesn't change when the user selects something in the same column,
   * so the column doesn't scroll back to its top.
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
      isFiltering ||= !isOneOf(id, pathOf(settled.value).at(-1)?.id)
      settle(id)
    },
    confirm() {
      isFiltering = true
      settle(path.value.at(-1)?.id)
    },
    reset() {
      isFiltering = false
      settle()
    },
  })
}
