/*
 * Lists the pages for cities, addresses and maps, joining a path to a title and a component. The
 * dynamic imports keep a component's code out of the first load until its page needs it. Tests and
 * links repeat these paths as plain strings, so a renamed path must be changed there too.
 */
import type { PageEntry } from '@/platform/pageStack'

export default [
  { path: 'pages/subPages/city/city', title: '切换城市', component: () => import('./CityPicker.vue') },
  { path: 'pages/subPages/city/selectAddress', title: '选择地址', component: () => import('./CityPlacePicker.vue') },
  {
    path: 'pages/subPages/receivingAddress/receivingAddress',
    title: '收货地址',
    component: () => import('./AddressBook.vue'),
  },
  {
    path: 'pages/subPages/receivingAddress/addReceivingAddress/addReceivingAddress',
    title: '收货地址',
    forMembers: true,
    component: () => import('./AddressForm.vue'),
  },
  {
    path: 'pages/subPages2/map/index',
    title: '地图',
    component: () => import('./MapPicker.vue'),
    enablePullDownRefresh: true,
  },
  {
    path: 'pages/subPages2/map/address-search',
    title: '位置搜索',
    component: () => import('./AddressSearch.vue'),
    enablePullDownRefresh: true,
  },
] satisfies PageEntry[]
