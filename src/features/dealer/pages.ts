import type { PageEntry } from '@/platform/pages'

export default [
  { path: 'pages/subPages/dealer/apply/apply', title: '分销申请' },
  { path: 'pages/subPages/dealer/index/index', title: '分销中心', component: () => import('./Centre.vue') },
  { path: 'pages/subPages/dealer/withdraw/withdraw', title: '提现中心', component: () => import('./Commission.vue') },
  { path: 'pages/subPages/dealer/setshop/setshop', title: '推广商品' },
  { path: 'pages/subPages/dealer/client/client', title: '我的客户' },
  { path: 'pages/subPages/dealer/gener/gener', title: '推广订单' },
  { path: 'pages/subPages/dealer/level/level', title: '等级说明' },
  { path: 'pages/subPages/dealer/earnings/earnings', title: '累计收益' },
  { path: 'pages/subPages/dealer/contactway/contactway', title: '联系方式' },
  { path: 'pages/subPages/dealer/rank/rank', title: '排行榜' },
  {
    path: 'pages/subPages/dealer/withdraw/withdrawrecord',
    title: '提现记录',
    component: () => import('./WithdrawalRecord.vue'),
  },
  { path: 'pages/subPages/dealer/richtext/setrich', title: '帮助说明' },
  { path: 'pages/subPages/dealer/myStore/myStore', title: '我的商家' },
  { path: 'pages/subPages/dealer/myStoreDetails/myStoreDetails', title: '我的商家' },
] satisfies PageEntry[]
