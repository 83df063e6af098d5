/*
 * Joins the actions, past, menus, pages and share cards of home services into one area, whose
 * shape `satisfies` checks while compiling.
 */
import type { Area } from '../city/area.ts'
import demandManagement from './demandManagement.ts'
import { past } from './past.ts'
import search from './search.ts'
import serviceManagement from './serviceManagement.ts'
import serviceOrders from './serviceOrders.ts'
import { menus, pages, shareCards } from './setup.ts'

export default {
  actions: [demandManagement, search, serviceManagement, serviceOrders],
  past,
  menus,
  pages,
  shareCards,
} satisfies Area
