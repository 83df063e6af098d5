import type { Area } from '../areas.ts'
import { past } from './past.ts'
import recharge from './recharge.ts'
import { menus } from './setup.ts'

export default { actions: [recharge], past, menus } satisfies Area
