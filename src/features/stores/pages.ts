import type { PageEntry } from '@/platform/pages'

export default [
  { path: 'pages/mainPages/store/index', title: '商铺详情', component: () => import('./Store.vue') },
  { path: 'pages/mainPages/store/list', title: '商户列表', component: () => import('./StoreList.vue') },
  { path: 'pages/mainPages/Settled/Settled', title: '商铺入驻' },
  { path: 'pages/mainPages/businessDetails/businessDetails', title: 'murvale同城' },
  { path: 'pages/subPages/merchant/set/set', title: '编辑店铺' },
  { path: 'pages/subPages2/storeClass/storeClass', title: '商家分类' },
] satisfies PageEntry[]
