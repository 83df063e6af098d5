import type { Area } from '../areas.ts'
import recharge from './recharge.ts'

export default { actions: [recharge] } satisfies Area
