import { areaList } from '@vant/area-data'

const { province_list, city_list, county_list } = areaList

/** The city of this world, which no atlas knows, lies among the real ones. */
const cities = { ...city_list, 331300: '青澜市' }
const districts = { ...county_list, 331302: '湖滨区', 331303: '老城区', 331304: '港口区', 331381: '云溪县' }

/** Groups places by the first digits of their codes, which are those of the region around them. */
function inside(places: Record<string, string>, digits: number) {
  const groups: Record<string, { id: string; name: string }[]> = {}
  for (const [id, name] of Object.entries(places)) {
    const around = id.slice(0, digits)
    groups[around] ??= []
    groups[around].push({ id, name })
  }
  return (around: string) => groups[around.slice(0, digits)] ?? []
}
const citiesOf = inside(cities, 2)
const districtsOf = inside(districts, 4)

/** The country's provinces with their cities, and those with their districts. */
export const regions = Object.entries(province_list).map(([id, name]) => ({
  id,
  name,
  area: citiesOf(id).map((city) => ({ ...city, dist: districtsOf(city.id) })),
}))
