/*
 * Bundles the merchant actions, the unlisted goods, the notices and the past events into one
 * `Area` for the city. A further set of actions has to be imported here and added to `actions` to
 * become part of it.
 */
import type { Area } from '../city/area.ts'
import announcements from './announcements.ts'
import clerks from './clerks.ts'
import comments from './comments.ts'
import computerLogin, { notices } from './computerLogin.ts'
import customers from './customers.ts'
import dishes from './dishes.ts'
import goods from './goods.ts'
import money from './money.ts'
import news from './news.ts'
import orders from './orders.ts'
import ownStores from './ownStores.ts'
import { past } from './past.ts'
import { unlistedGoods } from './unlistedGoods.ts'
import verifications from './verifications.ts'

export default {
  actions: [
    announcements,
    clerks,
    comments,
    computerLogin,
    customers,
    dishes,
    goods,
    money,
    news,
    orders,
    ownStores,
    verifications,
  ],
  goods: unlistedGoods,
  notices,
  past,
} satisfies Area
