import type { City } from '../city/city.ts'
import { records } from '../city/records.ts'

/** A part of a store's menu; dishes name it by its name. */
export interface Section {
  id: number
  store: number
  name: string
  sort: number
  on: boolean
}

export const sections = records((city) => {
  const all: Section[] = []
  for (const { kind, store, section: name } of city.allGoods) {
    if (kind !== 'citydelivery' || !name || all.some((one) => one.store === store && one.name === name)) continue
    const sort = all.filter((one) => one.store === store).length + 1
    all.push({ id: 29501 + all.length, store, name, sort, on: true })
  }
  return all
})

/** The parts of one store's menu, in its order. */
export const sectionsOf = (city: City, store: number) =>
  sections(city)
    .filter((one) => one.store === store)
    .sort((one, other) => one.sort - other.sort)
