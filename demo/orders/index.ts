/*
 * Gathers the actions and starting data for orders into one object that describes this area.
 */
import type { Area } from '../city/area.ts'
import afterSale from './afterSale.ts'
import checkout from './checkout.ts'
import { checkoutGoods } from './checkoutGoods.ts'
import detail from './detail.ts'
import list from './list.ts'
import { notices } from './notices.ts'
import { past } from './past.ts'
import pay from './pay.ts'
import redemption from './redemption.ts'
import takeout from './takeout.ts'

/**
 * `satisfies` checks the object against `Area` but keeps its own narrower type.
 */
export default {
  actions: [afterSale, checkout, detail, list, pay, takeout, redemption],
  goods: checkoutGoods,
  notices,
  past,
} satisfies Area
