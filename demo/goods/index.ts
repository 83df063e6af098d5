import type { Area } from '../city/area.ts'
import bargaining from './bargains.ts'
import detail from './detail.ts'
import gifts, { past as given } from './gifts.ts'
import goods from './goods.ts'
import groups, { past as shared } from './groups.ts'
import help from './help.ts'
import lists from './lists.ts'
import pointsMall from './pointsMall.ts'
import redPackets from './redPackets.ts'
import rush from './rush.ts'
import { filters, menus, pages, subjects } from './setup.ts'
import { bargains } from './shelves/bargain.ts'
import { pointsGoods } from './shelves/consumption.ts'
import { coupons } from './shelves/coupon.ts'
import { groupPurchases } from './shelves/groupon.ts'
import { packages } from './shelves/packages.ts'
import { rushSales } from './shelves/rush.ts'
import { seasonal } from './shelves/season.ts'
import { groupBuys } from './shelves/tvfightgroup.ts'
import topics from './topics.ts'
import vouchers from './vouchers.ts'

export default {
  actions: [bargaining, detail, gifts, goods, groups, help, lists, pointsMall, redPackets, rush, topics, vouchers],
  goods: [
    ...rushSales,
    ...groupPurchases,
    ...groupBuys,
    ...bargains,
    ...coupons,
    ...packages,
    ...pointsGoods,
    ...seasonal,
  ],
  filters,
  menus,
  pages,
  subjects,
  past: [...given, ...shared],
} satisfies Area
