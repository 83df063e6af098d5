import { computed, reactive, shallowReactive } from 'vue'
import { type Region as Known, regions } from '@/app/regions'
import { type Entry, type Id, sameId } from './panel'

interface Region extends Entry {
  parts: Region[]
}

/** A region that has parts can also be chosen as a whole. */
function regionOf({ id, name, children = [] }: Known): Region {
  const parts = children.map(regionOf)
  return { id, name, parts: parts.length ? [{ id, name: `全${name}`, parts: [] }, ...parts] : [] }
}

function pathTo(id: Id, regions: Region[]): Region[] {
  for (const region of regions) {
    if (sameId(region.id, id)) return [region]
    const below = pathTo(id, region.parts)
    if (below.length) return [region, ...below]
  }
  return []
}

/** Provinces, their cities, and the districts of those. Reports the id of what was chosen; the whole country has none. */
export function useRegions(report: (id: Id) => void) {
  const country = computed<Region[]>(() => [{ id: '', name: '全国', parts: [] }, ...regions.value.map(regionOf)])
  const chosen = shallowReactive<Region[]>([])

  const panel = reactive({
    label: '',
    columns: computed(() => [
      { entries: country.value, chosen: chosen[0] },
      { entries: chosen[0]?.parts ?? [], chosen: chosen[1] },
      { entries: chosen[1]?.parts ?? [], chosen: chosen[2] },
    ]),
    choose(entry: Entry, column: number) {
      const region = entry as Region
      if (region === chosen[2]) return false
      chosen.splice(column, 3, region)
      if (region.parts.length) return false
      panel.label = region.name ?? ''
      report(region.id)
      return column === 2
    },
    /** Opens the way to a region; a district is chosen with that. */
    start(id: Id) {
      if (!chosen.length) pathTo(id, country.value).forEach(panel.choose)
    },
  })
  return panel
}
