import type { Area } from '../areas.ts'
import { notices } from './notices.ts'
import { past } from './past.ts'
import pay from './pay.ts'

export default { actions: [pay], notices, past } satisfies Area
