import type { Area } from '../areas.ts'
import cards from './cards.ts'
import { past } from './past.ts'
import recharge from './recharge.ts'
import { menus } from './setup.ts'
import withdrawals from './withdrawals.ts'

export default { actions: [cards, recharge, withdrawals], past, menus } satisfies Area
