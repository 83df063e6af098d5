import type { Area } from '../city/area.ts'
import cart from './cart.ts'
import { firstDishes } from './firstDishes.ts'
import menu, { reviewActions } from './menu.ts'
import { nightMenu } from './nightMenu.ts'
import { orderActions } from './order.ts'
import { past } from './past.ts'
import { filters, pages } from './setup.ts'
import { stores } from './shops.ts'

export default {
  actions: [{ citydelivery: { ...menu, ...cart, ...orderActions }, goods: reviewActions }],
  stores,
  goods: [...firstDishes, ...nightMenu],
  past,
  filters,
  pages,
} satisfies Area
