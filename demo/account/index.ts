import type { Area } from '../areas.ts'
import member from './member.ts'
import { people } from './people.ts'

export default { actions: [member], members: people } satisfies Area
