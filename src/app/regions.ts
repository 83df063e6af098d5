import { computed, ref } from 'vue'
import { read, write } from '@/platform/storage'
import type { Province } from './records'

/** A region to pick, with those in it. */
export interface Region {
  value: string | number
  label: string
  children?: Region[]
}

const arrivals = ref(0)

/** Keeps the country's regions for this launch and all later ones. */
export function keepRegions(provinces: Province[]) {
  write('cityList', provinces)
  arrivals.value++
}

/** The country's provinces, their cities, and the districts of those. */
export const regions = computed((): Region[] => {
  const provinces = arrivals.value >= 0 && read<Province[]>('cityList')
  return (provinces || []).map(({ id, name, area }) => ({
    value: id,
    label: name,
    children: area.map(({ id, name, dist }) => ({
      value: id,
      label: name,
      children: dist.map(({ id, name }) => ({ value: id, label: name })),
    })),
  }))
})
