import { areaList } from '@vant/area-data'
import type { Id } from './records.ts'

export interface Region {
  id: string
  name: string
}
export interface Province extends Region {
  area: (Region & { dist: Region[] })[]
}

/** Invented cities, with their districts. */
const own: Record<string, string> = {
  331300: '青澜市',
  331302: '湖滨区',
  331303: '老港区',
  331304: '竹溪区',
  331305: '澜东新区',
  331306: '北山区',
  331307: '江南区',
  331321: '望潮县',
  331322: '盐渡县',
  331400: '松屿市',
  331402: '松林区',
  331403: '外岛区',
  331421: '北礁县',
  331500: '云渡市',
  331502: '渡口区',
  331521: '上云县',
  331600: '雾溪市',
  331602: '溪东区',
  331621: '雾岭县',
}

/** The first two digits of an area id are the province, the next two the city, the last two the district. */
export const getProvinceId = (areaid: Id) => `${String(areaid).slice(0, 2)}0000`
export const getCityId = (areaid: Id) => `${String(areaid).slice(0, 4)}00`
const parentOf = (id: string) => (id.endsWith('00') ? getProvinceId(id) : getCityId(id))

let tree: Province[] | undefined

export const regionTree = () => {
  tree ??= grow()
  return tree
}

/** Returns all cities, each with its districts. */
export const getCities = () => regionTree().flatMap(({ area }) => area)
export const getDistricts = (cityId: string) => getCities().find(({ id }) => id === cityId)?.dist ?? []

/** Returns the name of a city or a district. */
export const getRegionName = (areaid: Id) =>
  getCities()
    .flatMap((city) => [city, ...city.dist])
    .find(({ id }) => id === String(areaid))?.name ?? ''

function grow(): Province[] {
  const within: Record<string, Region[]> = {}
  for (const [id, name] of Object.entries({ ...areaList.city_list, ...areaList.county_list, ...own })) {
    within[parentOf(id)] ??= []
    within[parentOf(id)].push({ id, name })
  }
  return Object.entries(areaList.province_list).map(([id, name]) => ({
    id,
    name,
    area: (within[id] ?? []).map((city) => ({ ...city, dist: within[city.id] ?? [] })),
  }))
}
