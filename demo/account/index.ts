import type { Area } from '../areas.ts'
import favourites from './favourites.ts'
import member from './member.ts'
import { people } from './people.ts'
import search from './search.ts'
import subscriptions from './subscriptions.ts'

export default { actions: [favourites, member, search, subscriptions], members: people } satisfies Area
