/*
 * Bundles the actions, members, stores and goods of this folder into one area.
 */
import type { Area } from '../city/area.ts'
import addresses from './addresses.ts'
import atlas from './atlas.ts'
import cities from './cities.ts'
import { goods, people, stores } from './songyu.ts'

export default { actions: [addresses, atlas, cities], members: people, stores, goods } satisfies Area
