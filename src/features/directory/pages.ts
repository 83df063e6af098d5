/*
 * Lists the pages for business cards, shared rides and the phone book, with the path, title and
 * component of each. A component is imported when its page is first needed. Entries with
 * `forMembers` are the forms that add a card or a merchant.
 */
import type { PageEntry } from '@/platform/pageStack'

export default [
  {
    path: 'pages/subPages/businesscard/mycard/mycard',
    title: '我的名片',
    // Despite its path and title, this page shows favourite cards. The member's own cards are
    // under `renewcarddetail`.
    component: () => import('./cards/FavouriteCardsPage.vue'),
  },
  {
    path: 'pages/subPages/businesscard/carddetail/carddetail',
    title: '名片',
    component: () => import('./cards/CardPage.vue'),
  },
  {
    path: 'pages/subPages/businesscard/carddetail/renewcarddetail',
    title: '名片',
    // Needs no card id in the query, unlike the page above, which finds its card by `cardid`.
    component: () => import('./cards/MyCards.vue'),
  },
  {
    path: 'pages/subPages/businesscard/formcard/formcard',
    title: '添加名片',
    forMembers: true,
    component: () => import('./cards/CardForm.vue'),
  },
  {
    path: 'pages/subPages/businesscard/formcard/editformcard',
    title: '编辑名片',
    // Shares its component with the page for new cards. The stored card is given by `id` in the
    // query, so a change to the form affects both pages.
    component: () => import('./cards/CardForm.vue'),
  },
  { path: 'pages/subPages2/hitchRide/index/index', title: '顺风车', component: () => import('./rides/Rides.vue') },
  {
    path: 'pages/subPages2/hitchRide/hitchRideDetails/hitchRideDetails',
    title: '顺风车详情',
    component: () => import('./rides/TripPage.vue'),
  },
  {
    path: 'pages/subPages2/hitchRide/hitchList/hitchList',
    title: '顺风车列表',
    component: () => import('./rides/MyTrips.vue'),
  },
  {
    path: 'pages/subPages2/hitchRide/personalCenter/personalCenter',
    title: '个人中心',
    component: () => import('./rides/RideCentre.vue'),
  },
  {
    path: 'pages/subPages2/hitchRide/hitchSchedule/hitchSchedule',
    title: '行程发布',
    component: () => import('./rides/TripForm.vue'),
  },
  {
    path: 'pages/subPages2/phoneBook/phoneBook',
    title: '电话本',
    component: () => import('./phonebook/PhoneBook.vue'),
  },
  {
    path: 'pages/subPages2/phoneBook/phoneClass/phoneClass',
    title: '分类',
    component: () => import('./phonebook/MerchantCategories.vue'),
  },
  {
    path: 'pages/subPages2/phoneBook/logistics/logistics',
    title: '商户详情',
    component: () => import('./phonebook/MerchantPage.vue'),
  },
  {
    path: 'pages/subPages2/phoneBook/enterForm/enterForm',
    title: '商户入驻',
    forMembers: true,
    component: () => import('./phonebook/MerchantForm.vue'),
  },
  {
    path: 'pages/subPages2/phoneBook/myGoods/myGoods',
    title: '商户管理',
    component: () => import('./phonebook/MyMerchants.vue'),
  },
  {
    path: 'pages/subPages2/phoneBook/yellowGoods/yellowGoods',
    title: '收藏夹',
    component: () => import('./phonebook/FavouriteMerchants.vue'),
  },
  {
    path: 'pages/subPages2/phoneBook/goodsClass/goodsClass',
    title: '商户筛选',
    // The path resembles that of the categories, `phoneClass`, but this page lists merchants.
    component: () => import('./phonebook/Merchants.vue'),
  },
] satisfies PageEntry[]
