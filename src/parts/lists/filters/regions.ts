import { computed, reactive, shallowReactive } from 'vue'
import { findRegionPath, type Region as Known, regions } from '@/app/regions'
import type { Value } from '@/app/values'
import type { FilterEntry } from './panel'

interface Region extends FilterEntry {
  children: Region[]
}

/** Adds an option for the whole region, such as 全浙江省 (all of Zhejiang), above its parts. */
function regionOf({ id, name, children = [] }: Known): Region {
  const parts = children.map(regionOf)
  return { id, name, children: parts.length ? [{ id, name: `全${name}`, children: [] }, ...parts] : [] }
}

const country: Region = { id: '', name: '全国', children: [] }

/**
 * The filter for provinces, cities and districts. `report` receives the id of the selected region, which is empty for
 * the whole country.
 */
export function useRegionFilter(report: (id?: Value) => void) {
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
      // Platform rule: only a selection in the last column closes the panel. Selecting the whole country or a whole
      // province doesn't.
      return column === 2
    },
    /** Opens the columns down to a region. If the region has no parts, it is also selected. */
    start(id?: Value) {
      if (!chosen.length) findRegionPath(id, provinces.value).forEach(panel.choose)
    },
  })
  return panel
}
