import type { OperatorSetup } from './area.ts'
import type { City } from './city.ts'

/** What one of the areas has set up under a name: `findOperatorSetup(city, 'menus', '7')`. */
export const findOperatorSetup = <K extends keyof OperatorSetup>(city: City, kind: K, name: string) =>
  city.areas.map((area) => area[kind]?.[name]).find(Boolean) as NonNullable<OperatorSetup[K]>[string] | undefined
