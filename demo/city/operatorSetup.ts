import type { OperatorSetup } from './area.ts'
import type { City } from './city.ts'

/** Searches the setup of all areas: `findOperatorSetup(city, 'menus', '7')`. */
export const findOperatorSetup = <K extends keyof OperatorSetup>(city: City, kind: K, name: string) =>
  city.areas.map((area) => area[kind]?.[name]).find(Boolean) as NonNullable<OperatorSetup[K]>[string] | undefined
