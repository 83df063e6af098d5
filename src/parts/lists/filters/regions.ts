import { computed, reactive, shallowReactive } from 'vue'
import { findRegionPath, type Region as Known, regions } from '@/app/regions'
import type { Id } from '@/app/values'
import type { FilterEntry } from './panel'

interface Region extends FilterEntry {
  children: Region[]
}

/** A region that has parts can also be chosen as a whole. */
function regionOf({ id, name, children = [] }: Known): Region {
  const parts = children.map(regionOf)
  return { id, name, children: parts.length ? [{ id, name: `全${name}`, children: [] }, ...parts] : [] }
}

const country: Region = { id: '', name: '全国', children: [] }

/** Provinces, their cities, and their districts. Reports the id of the chosen one; the whole country has none. */
export function useRegionFilter(report: (id?: Id) => void) {
  const provinces = computed(() => [country, ...regions.value.map(regionOf)])
  const chosen = shallowReactive<Region[]>([])

  const panel = reactive({
    label: '',
    columns: computed(() => [
      { entries: provinces.value, chosen: chosen[0] },
      { entries: chosen[0]?.children ?? [], chosen: chosen[1] },
      { entries: chosen[1]?.children ?? [], chosen: chosen[2] },
    ]),
    choose(entry: FilterEntry, column: number) {
      const region = entry as Region
      if (region === chosen[2]) return false
      chosen.splice(column, 3, region)
      if (region.children.length) return false
      panel.label = region.name ?? ''
      report(region.id)
      // Platform rule: only a choice in the last column closes the panel; the whole country or a province doesn't.
      return column === 2
    },
    /** Opens the columns down to a region. If that is a district, it is chosen. */
    start(id?: Id) {
      if (!chosen.length) findRegionPath(id, provinces.value).forEach(panel.choose)
    },
  })
  return panel
}
