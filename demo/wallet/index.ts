/*
 * Gathers the wallet's actions, its past events together with those of the gifts module, and its
 * menus into one object that satisfies Area.
 */
import type { Area } from '../city/area.ts'
import bills from './bills.ts'
import cards from './cards.ts'
import gifts, { past as given } from './gifts.ts'
import { past } from './past.ts'
import points from './points.ts'
import recharge from './recharge.ts'
import { menus } from './setup.ts'
import topUp from './topUp.ts'
import withdrawals from './withdrawals.ts'

export default {
  actions: [bills, cards, recharge, points, withdrawals, gifts, topUp],
  past: [...past, ...given],
  menus,
} satisfies Area
