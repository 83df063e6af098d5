/*
 * Derives the menu sections of the stores from the section names on their dishes, and returns
 * those of one store in the order of `sort`.
 */
import type { City } from '../city/city.ts'
import { perCity } from '../city/records.ts'

/** A section of a store's menu. Dishes refer to it by its name. */
interface MenuSection {
  id: number
  store: number
  name: string
  sort: number
  on: boolean
}

export const menuSections = perCity((city) => {
  const all: MenuSection[] = []
  for (const { kind, store, section: name } of city.allGoods) {
    // The first dish that names a section creates it, and later ones are skipped. Equal names in
    // different stores are separate sections.
    if (kind !== 'citydelivery' || !name || all.some((one) => one.store === store && one.name === name)) continue
    const sort = all.filter((one) => one.store === store).length + 1
    all.push({ id: 29501 + all.length, store, name, sort, on: true })
  }
  return all
})

/**
 * `filter` returns a new array, so sorting it leaves the city's shared list alone.
 */
export const getMenuSections = (city: City, store: number) =>
  menuSections(city)
    .filter((one) => one.store === store)
    .sort((one, other) => one.sort - other.sort)
