/*
 * Lists the dealer pages for the page stack, with the path, title and component of each. The
 * components are imported by functions, so the code of a page loads when it is first needed. Some
 * entries also set the colours of the title bar.
 */
import type { PageEntry } from '@/platform/pageStack'

/**
 * The paths are used in links and tests, so they must stay as they are even if a component gets
 * another name. `satisfies` checks the entries but keeps their exact types.
 */
export default [
  { path: 'pages/subPages/dealer/apply/apply', title: '分销申请', component: () => import('./DealerApplication.vue') },
  { path: 'pages/subPages/dealer/index/index', title: '分销中心', component: () => import('./DealerCentre.vue') },
  {
    path: 'pages/subPages/dealer/withdraw/withdraw',
    title: '提现中心',
    component: () => import('./DealerWithdrawal.vue'),
  },
  { path: 'pages/subPages/dealer/setshop/setshop', title: '推广商品', component: () => import('./GoodsToPromote.vue') },
  { path: 'pages/subPages/dealer/client/client', title: '我的客户', component: () => import('./Team.vue') },
  { path: 'pages/subPages/dealer/gener/gener', title: '推广订单', component: () => import('./Orders.vue') },
  {
    path: 'pages/subPages/dealer/level/level',
    title: '等级说明',
    barText: '#ffffff',
    barColor: '#CC3522',
    component: () => import('./Levels.vue'),
  },
  {
    path: 'pages/subPages/dealer/earnings/earnings',
    title: '累计收益',
    barText: '#ffffff',
    barColor: '#CC3522',
    component: () => import('./Earnings.vue'),
  },
  {
    path: 'pages/subPages/dealer/contactway/contactway',
    title: '联系方式',
    barText: '#000000',
    barColor: '#FFFFFF',
    component: () => import('./DealerContactDetails.vue'),
  },
  { path: 'pages/subPages/dealer/rank/rank', title: '排行榜', component: () => import('./Ranking.vue') },
  {
    path: 'pages/subPages/dealer/withdraw/withdrawrecord',
    title: '提现记录',
    component: () => import('./WithdrawalRecord.vue'),
  },
  {
    path: 'pages/subPages/dealer/richtext/setrich',
    title: '帮助说明',
    barText: '#000000',
    barColor: '#FFFFFF',
    component: () => import('./Help.vue'),
  },
  { path: 'pages/subPages/dealer/myStore/myStore', title: '我的商家', component: () => import('./ReferredStores.vue') },
  {
    path: 'pages/subPages/dealer/myStoreDetails/myStoreDetails',
    title: '我的商家',
    // Has the same title as the list of stores, so the path tells them apart. The store comes from
    // `id` in the query.
    component: () => import('./ReferredStorePage.vue'),
  },
] satisfies PageEntry[]
