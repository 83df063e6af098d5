/*
 * Gathers the takeout actions, stores, dishes, past events, filters and pages into one object,
 * which `satisfies` checks against `Area` without widening its type.
 */
import type { Area } from '../city/area.ts'
import cart from './cart.ts'
import { firstDishes } from './firstDishes.ts'
import menu from './menu.ts'
import { nightMenu } from './nightMenu.ts'
import order from './order.ts'
import { past } from './past.ts'
import { filters, pages } from './setup.ts'
import { stores } from './shops.ts'

export default {
  actions: [cart, menu, order],
  stores,
  goods: [...firstDishes, ...nightMenu],
  past,
  filters,
  pages,
} satisfies Area
