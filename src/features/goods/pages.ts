/*
 * Lists the goods pages: each entry ties an address to a title and to a function that loads the
 * page's component. Links elsewhere contain the same addresses, for example those that `goodsPage`
 * in `kinds.ts` builds, so a changed `path` must be changed there as well.
 */
import type { PageEntry } from '@/platform/pageStack'

/**
 * `satisfies` checks the entries against `PageEntry` but keeps the exact type of the list.
 */
export default [
  {
    path: 'pages/subPages/redpacket/myredpacket',
    title: '我的红包',
    // The import stands inside a function, so the component loads only when the function is
    // called, not together with this list.
    component: () => import('./packets/RedPackets.vue'),
  },
  {
    path: 'pages/subPages/redpacket/redsquare',
    title: '红包广场',
    component: () => import('./packets/PublicPackets.vue'),
  },
  {
    path: 'pages/subPages/group/assemble/assemble',
    title: '拼团详情',
    component: () => import('./group/GroupBuy.vue'),
  },
  {
    path: 'pages/subPages/bargin/barginDetail/barginDetail',
    title: '砍价详情',
    component: () => import('./bargain/Bargain.vue'),
  },
  {
    path: 'pages/subPages/bargin/barginlist/barginlist',
    title: '砍价列表',
    component: () => import('./bargain/Bargains.vue'),
  },
  { path: 'pages/subPages/coupon/coupon', title: '优惠券', component: () => import('./vouchers/Vouchers.vue') },
  {
    path: 'pages/subPages/coupon/couponDetails/couponDetails',
    title: '卡券详情',
    component: () => import('./vouchers/VoucherDetail.vue'),
  },
  { path: 'pages/subPages/special/rushspeci/rushspeci', title: '抢购专题', component: () => import('./RushTopic.vue') },
  {
    path: 'pages/subPages/integral/integralShop/integralShop',
    title: '积分商城',
    // This title can be replaced: with "青币" as the city's word for points, the open page is titled
    // 青币.
    component: () => import('./points/PointsMall.vue'),
  },
  { path: 'pages/subPages/goods/index', title: '商品详情', component: () => import('./detail/GoodsPage.vue') },
  {
    path: 'pages/subPages/friendshelp/friendshelp',
    title: '好友助力',
    component: () => import('./friendHelp/FriendHelp.vue'),
  },
  {
    path: 'pages/subPages/friendshelp/assistrecord/assistrecord',
    title: '领取奖品',
    component: () => import('./friendHelp/HelpPrizes.vue'),
  },
  {
    path: 'pages/subPages/friendshelp/friendshelplist/friendshelplist',
    title: '好友助力排行榜',
    component: () => import('./friendHelp/Helpers.vue'),
  },
  {
    path: 'pages/subPages2/redClothes/redClothes',
    title: '红包转赠',
    forMembers: true,
    // No other entry here sets `forMembers`.
    component: () => import('./gifts/GiveByNumber.vue'),
  },
  {
    path: 'pages/subPages2/coursegoods/localindex/localindex',
    title: '商品分类',
    component: () => import('./GoodsByCategory.vue'),
  },
] satisfies PageEntry[]
