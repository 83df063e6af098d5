/*
 * Lists the store pages for the page stack, tying each path to a title and a component. The
 * components are functions around a dynamic `import`, so a page's code loads only when its
 * function is called. `satisfies` checks the entries without widening their type.
 */
import type { PageEntry } from '@/platform/pageStack'

export default [
  { path: 'pages/mainPages/store/index', title: '商铺详情', component: () => import('./StorePage.vue') },
  { path: 'pages/mainPages/store/list', title: '商户列表', component: () => import('./StoreList.vue') },
  {
    path: 'pages/mainPages/Settled/Settled',
    title: '商铺入驻',
    forMembers: true,
    component: () => import('./StoreRegistration.vue'),
  },
  {
    // Platform rule: this page is empty, and its title isn't the app's name.
    path: 'pages/mainPages/businessDetails/businessDetails',
    title: 'murvale同城',
    component: () => import('./BusinessDetails.vue'),
  },
  {
    path: 'pages/subPages/merchant/set/set',
    title: '编辑店铺',
    forMembers: true,
    component: () => import('./StoreEdit.vue'),
  },
  {
    path: 'pages/subPages2/storeClass/storeClass',
    title: '商家分类',
    component: () => import('./StoreCategoryPage.vue'),
    navigationStyle: 'custom',
  },
] satisfies PageEntry[]
