import type { PageEntry } from '@/platform/pages'

export default [
  { path: 'pages/daiban/dblist/index', title: '查询列表' },
  { path: 'pages/daiban/dborder/create', title: '服务项目' },
  { path: 'pages/daiban/dborder/indexx', title: '订单详情' },
] satisfies PageEntry[]
