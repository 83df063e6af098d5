/*
 * Combines the actions of the account modules and the list of members into one area of the city.
 */
import type { Area } from '../city/area.ts'
import attestation from './attestation.ts'
import favourites from './favourites.ts'
import member from './member.ts'
import { people } from './people.ts'
import personal from './personal.ts'
import search from './search.ts'
import subscriptions from './subscriptions.ts'

export default {
  actions: [attestation, favourites, member, personal, search, subscriptions],
  members: people,
} satisfies Area
