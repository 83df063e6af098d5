import type { PageEntry } from '@/platform/pages'

export default [
  { path: 'pages/subPages2/homemaking/homemakingDetails/homemakingDetails', title: '服务详情' },
  { path: 'pages/subPages2/homemaking/homemakingMerchant/homemakingMerchant', title: '服务商家' },
  { path: 'pages/subPages2/homemaking/myDemand/myDemand', title: '我的需求' },
  { path: 'pages/subPages2/homemaking/myServiceList/myServiceList', title: '我的服务' },
  { path: 'pages/subPages2/homemaking/customerDemand/customerDemand', title: '客户需求' },
  { path: 'pages/subPages2/homemaking/myorderForm/myorderForm', title: '我的订单' },
  { path: 'pages/subPages2/homemaking/homeUser/homeUser', title: '个人中心' },
  { path: 'pages/subPages2/homemaking/postDemand/postDemand', title: '发布需求' },
  { path: 'pages/subPages2/homemaking/serviceIn/serviceIn', title: '服务入驻' },
  { path: 'pages/subPages2/homemaking/pubService/pubService', title: '发布服务' },
  { path: 'pages/subPages2/homemaking/homepersonalCenter/homepersonalCenter', title: '个人主页' },
  { path: 'pages/subPages2/homemaking/homemaSearch/homemaSearch', title: '服务搜索' },
] satisfies PageEntry[]
