/*
 * Lists the pages of the houses feature, each with its path, its title and a function that imports
 * its component. The components load only when that function is called, so the table itself pulls
 * in none of them. Those in `./find` serve people who look for a home, those in `./own` the
 * member's own listings, orders, viewings and reports. Several paths share one component, and the
 * entry passes it no hint about which of them was opened.
 */
import type { PageEntry } from '@/platform/pageStack'

/**
 * The paths are addresses that links and tests spell out, so unusual spellings such as
 * `secondeman` or `feedbcklist` must stay as they are.
 */
export default [
  {
    path: 'pages/subPages/feedback/feedback',
    title: '房产反馈',
    forMembers: true,
    // This path lies outside the `houseproperty` folder that the other pages of the feature share.
    component: () => import('./own/ReportForm.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/houseproperty',
    title: '房产首页',
    component: () => import('./find/HouseHome.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/anewhouse/anewhouse',
    title: '新房',
    // New houses, second-hand houses and rentals share this list, so a change to it affects all
    // three pages.
    component: () => import('./find/HouseList.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/realestatedetails/realestatedetails',
    title: '楼盘详情',
    // Also shows the details of second-hand houses and rentals, under their own paths.
    component: () => import('./find/HouseDetails.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/realestatedynamics/realestatedynamics',
    title: '楼盘动态',
    component: () => import('./find/ProjectNews.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/roomtypelist/roomtypelist',
    title: '房型列表',
    component: () => import('./find/FlatListPage.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/secondhandhouse/secondhandhouse',
    title: '二手房',
    component: () => import('./find/HouseList.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/secondhanddetails/secondhanddetails',
    title: '楼盘详情页',
    component: () => import('./find/HouseDetails.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/listinginformation/listinginformation',
    title: '房源信息',
    component: () => import('./find/HouseFacts.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/rentahouse/rentahouse',
    title: '租房',
    component: () => import('./find/HouseList.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/rentaldetailspage/rentaldetailspage',
    title: '租房详情页',
    component: () => import('./find/HouseDetails.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/realestateinformation/realestateinformation',
    title: '房产资讯页面',
    component: () => import('./find/HouseNews.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/adviserhouse/adviserhouse',
    title: '置业顾问',
    component: () => import('./find/AdviserList.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/consultantdetails/consultantdetails',
    title: '顾问详情',
    component: () => import('./find/AdviserDetails.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/merchanthomepage/merchanthomepage',
    title: '商家首页',
    component: () => import('./find/AgencyPage.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/personalcenter/personalcenter',
    title: '个人中心',
    component: () => import('./own/HouseCentre.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/newhouserele/newhouserele',
    title: '发布新房',
    forMembers: true,
    // One form serves new houses, rentals and second-hand houses. The tests open it with `id` and
    // `type` to edit a saved listing, and with `reltype` to start a new rental.
    component: () => import('./own/ListingForm.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/releaserental/releaserental',
    title: '发布租房',
    forMembers: true,
    component: () => import('./own/ListingForm.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/secondaryrelease/secondaryrelease',
    title: '发布二手房',
    forMembers: true,
    component: () => import('./own/ListingForm.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/browsinghistory/browsinghistory',
    title: '浏览历史记录',
    // The browsing history and the favourites share this component and differ only in path and
    // title.
    component: () => import('./own/FavouritesAndHistory.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/collectionhouse/collectionhouse',
    title: '收藏列表',
    component: () => import('./own/FavouritesAndHistory.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/roomtypeorder/roomtypeorder',
    title: '订单',
    // Lists the fees for publishing. A listing that was left unpaid can still be paid from here
    // later.
    component: () => import('./own/FeeOrders.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/mapsearchroom/mapsearchroom',
    title: '地图找房',
    component: () => import('./find/HouseMap.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/bookingroom/bookingroom',
    title: '预约看房',
    forMembers: true,
    component: () => import('./own/ViewingForm.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/mymake/mymake',
    title: '我的预约',
    component: () => import('./own/Viewings.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/merchantsettlement/merchantsettlement',
    title: '商家入驻',
    forMembers: true,
    component: () => import('./own/AgencyForm.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/secondeman/secondeman',
    title: '房产管理',
    // The member manages published listings here: pays for them, takes them down or deletes them.
    component: () => import('./own/PublishedHouses.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/feedbcklist/feedbcklist',
    title: '反馈列表',
    component: () => import('./own/Reports.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/residentiallist/residentiallist',
    title: '小区列表',
    component: () => import('./find/CommunityList.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/residentialdetails/residentialdetails',
    title: '小区详情',
    component: () => import('./find/CommunityDetails.vue'),
  },
  {
    path: 'pages/subPages2/houseproperty/browsetime/browsetime',
    title: '获客列表',
    // `satisfies` checks every entry against `PageEntry` but keeps the narrower type of the
    // literal for importers.
    component: () => import('./own/Visitors.vue'),
  },
] satisfies PageEntry[]
