import type { SetUp } from './area.ts'
import type { City } from './city.ts'

/** What one of the areas has set up under a name: `setUp(city, 'menus', '7')`. */
export const setUp = <K extends keyof SetUp>(city: City, kind: K, name: string) =>
  city.areas.map((area) => area[kind]?.[name]).find(Boolean) as NonNullable<SetUp[K]>[string] | undefined
