import type { Area } from '../areas.ts'
import { past } from './past.ts'
import recharge from './recharge.ts'

export default { actions: [recharge], past } satisfies Area
