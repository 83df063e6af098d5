/*
 * Joins the action modules, shelves of goods, page setup and past events of the goods demo into
 * one `Area`. handleRequest.ts flattens the `actions` of the areas into a single map, so separate
 * files can add to the same module: lists.ts, rush.ts and topics.ts each contribute actions to
 * `rush`.
 */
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
import { filters, menus, pages, shareCards } from './setup.ts'
import { bargainGoods } from './shelves/bargain.ts'
import { pointsGoods } from './shelves/consumption.ts'
import { couponGoods } from './shelves/coupon.ts'
import { grouponGoods } from './shelves/groupon.ts'
import { giftPackGoods } from './shelves/packages.ts'
import { rushGoods } from './shelves/rush.ts'
import { seasonalGoods } from './shelves/season.ts'
import { groupBuyGoods } from './shelves/tvfightgroup.ts'
import topics from './topics.ts'
import vouchers from './vouchers.ts'

/**
 * Entries of `actions` may share a module but not an action name within it, even in different
 * case, because handleRequest.ts throws on the second one while it loads.
 */
export default {
  actions: [bargaining, detail, gifts, goods, groups, help, lists, pointsMall, redPackets, rush, topics, vouchers],
  goods: [
    ...rushGoods,
    ...grouponGoods,
    ...groupBuyGoods,
    ...bargainGoods,
    ...couponGoods,
    ...giftPackGoods,
    ...pointsGoods,
    ...seasonalGoods,
  ],
  filters,
  menus,
  pages,
  shareCards,
  past: [...given, ...shared],
} satisfies Area
