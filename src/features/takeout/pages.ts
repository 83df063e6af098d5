/*
 * Lists the takeout pages, from store list to checkout, as entries with a path, a title and a
 * function that imports the component. The imports are dynamic, so a page's code is loaded when
 * its function is called, not together with this list.
 */
import type { PageEntry } from '@/platform/pageStack'

export default [
  {
    path: 'pages/subPages2/businessCenter/businessCenter',
    title: '商铺列表',
    enablePullDownRefresh: true,
    component: () => import('./TakeoutStoreList.vue'),
  },
  {
    path: 'pages/subPages2/businessCenter/foodIntroduced/foodIntroduced',
    title: '商品详情',
    component: () => import('./DishDetail.vue'),
  },
  {
    path: 'pages/subPages2/businessCenter/foodShopping/foodShopping',
    title: '购物车',
    component: () => import('./Cart.vue'),
  },
  {
    path: 'pages/subPages2/businessCenter/foodOrder/foodOrder',
    title: '订单详情',
    component: () => import('./TakeoutCheckout.vue'),
  },
  {
    path: 'pages/subPages2/businessCenter/foodList/foodList',
    title: '商品列表',
    component: () => import('./StoreMenu.vue'),
  },
  {
    path: 'pages/subPages2/businessCenter/redReceive/redReceive',
    title: '使用红包',
    component: () => import('./RedPacketPicker.vue'),
  },
] satisfies PageEntry[]
