import type { Area, SetUp } from '../areas.ts'
import type { City } from './city.ts'

/** What one of the areas has set up under a name: `setUp(city, 'menus', '7')`. */
export const setUp = <K extends keyof SetUp>(city: City, kind: K, name: string) =>
  city.areas.map((area: Area) => area[kind]?.[name]).find(Boolean) as NonNullable<SetUp[K]>[string] | undefined
