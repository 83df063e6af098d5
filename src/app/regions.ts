import { computed, shallowRef } from 'vue'
import { read, write } from '@/platform/storage'
import type { Province } from './records'

/** A region to pick, with those in it. */
export interface Region {
  value: string | number
  label: string
  children?: Region[]
}

const arrived = shallowRef<Province[]>()

/** Keeps the country's regions for this launch and all later ones. */
export function keepRegions(provinces: Province[]) {
  write('cityList', provinces)
  arrived.value = provinces
}

/** The country's provinces, their cities, and the districts of those. */
export const regions = computed((): Region[] => {
  const provinces = arrived.value ?? read('cityList')
  // Some cities have no districts: then the server leaves the list out, or sends an empty text.
  return (provinces || []).map(({ id, name, area }) => ({
    value: id,
    label: name,
    children: (area || []).map(({ id, name, dist }) => ({
      value: id,
      label: name,
      children: (dist || []).map(({ id, name }) => ({ value: id, label: name })),
    })),
  }))
})
