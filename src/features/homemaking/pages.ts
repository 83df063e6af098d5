/*
 * Registers the home-service pages by address, each with a title and the component that shows it.
 * Every entry wraps its import in a function, so this list alone loads no component; the import
 * starts when `component` is called. `satisfies` checks the entries against `PageEntry` but keeps
 * the array's own inferred type. The components are grouped in folders for finding services, for
 * demands and for offering services.
 */
import type { PageEntry } from '@/platform/pageStack'

/**
 * A path and its component's file name are independent: `homemaSearch` opens
 * HomeServiceSearch.vue. Moving a component changes only its import, while a changed `path` breaks
 * addresses that still use the old one.
 */
export default [
  {
    path: 'pages/subPages2/homemaking/homemakingDetails/homemakingDetails',
    title: '服务详情',
    component: () => import('./finding/ServicePage.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/homemakingMerchant/homemakingMerchant',
    title: '服务商家',
    component: () => import('./finding/ProviderList.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/myDemand/myDemand',
    title: '我的需求',
    component: () => import('./demands/MyDemands.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/myServiceList/myServiceList',
    title: '我的服务',
    component: () => import('./offering/MyServices.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/customerDemand/customerDemand',
    title: '客户需求',
    component: () => import('./demands/DemandList.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/myorderForm/myorderForm',
    title: '我的订单',
    component: () => import('./finding/HomeServiceOrders.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/homeUser/homeUser',
    title: '个人中心',
    component: () => import('./offering/HomeServiceCentre.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/postDemand/postDemand',
    title: '发布需求',
    component: () => import('./demands/DemandEditor.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/serviceIn/serviceIn',
    title: '服务入驻',
    component: () => import('./offering/ProviderForm.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/pubService/pubService',
    title: '发布服务',
    component: () => import('./offering/ServiceEditor.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/homepersonalCenter/homepersonalCenter',
    title: '个人主页',
    component: () => import('./finding/ProviderPage.vue'),
  },
  {
    path: 'pages/subPages2/homemaking/homemaSearch/homemaSearch',
    title: '服务搜索',
    component: () => import('./finding/HomeServiceSearch.vue'),
  },
] satisfies PageEntry[]
