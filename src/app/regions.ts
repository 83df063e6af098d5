import { computed, shallowRef } from 'vue'
import type { Location } from '@/platform/place'
import { urlEncode } from '@/platform/query'
import { readStorage, writeStorage } from '@/platform/storage'
import type { FetchData } from './load'
import type { Province } from './records'
import { isOneOf, toArray, type Value } from './values'

export interface Region {
  id: Value
  name: string
  children?: Region[]
}

const arrived = shallowRef<Province[]>()

export function storeRegions(provinces: Province[]) {
  writeStorage('cityList', provinces)
  arrived.value = provinces
}

/** All provinces, with their cities and districts. */
export const regions = computed((): Region[] => {
  const provinces = arrived.value ?? readStorage('cityList')
  return toArray(provinces).map(({ id, name, area }) => ({
    id,
    name,
    children: toArray(area).map(({ id, name, dist }) => ({
      id,
      name,
      children: toArray(dist).map(({ id, name }) => ({ id, name })),
    })),
  }))
})

/** Returns the regions from the province down to the one with this id. */
export function findRegionPath<R extends { id?: Value; children?: R[] }>(id: Value | undefined, regions: R[]): R[] {
  for (const region of regions) {
    if (isOneOf(region.id, id)) return [region]
    const below = findRegionPath(id, region.children ?? [])
    if (below.length) return [region, ...below]
  }
  return []
}

/** Returns the ids of the province, city and district at a position. Ids that the server doesn't know are left out. */
export async function findRegionIds({ lat, lng }: Location, fetchData: FetchData): Promise<Value[]> {
  const reply = await fetchData<Record<string, Value>>(`&p=member&do=lng2areaid&${urlEncode({ lng, lat })}`)
  const { provinceid, cityid, countyid } = reply?.data || {}
  return [provinceid, cityid, countyid].filter(Boolean)
}
