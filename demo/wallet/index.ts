import type { Area } from '../areas.ts'
import cards from './cards.ts'
import { past } from './past.ts'
import recharge from './recharge.ts'
import { menus } from './setup.ts'

export default { actions: [cards, recharge], past, menus } satisfies Area
