/*
 * Lists the routes for looking up companies and ordering services for them; only the order form is
 * marked `forMembers`, and the first entry has no title.
 */
import type { PageEntry } from '@/platform/pageStack'

export default [
  { path: 'pages/mainPages/index/chaxun', component: () => import('./CompanySite.vue') },
  { path: 'pages/daiban/dblist/index', title: '查询列表', component: () => import('./CompanyList.vue') },
  {
    path: 'pages/daiban/dborder/create',
    title: '服务项目',
    forMembers: true,
    component: () => import('./ServiceOrderForm.vue'),
  },
  { path: 'pages/daiban/dborder/indexx', title: '订单详情', component: () => import('./ServiceOrders.vue') },
] satisfies PageEntry[]
