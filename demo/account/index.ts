import type { Area } from '../areas.ts'
import member from './member.ts'
import { people } from './people.ts'
import subscriptions from './subscriptions.ts'

export default { actions: [member, subscriptions], members: people } satisfies Area
