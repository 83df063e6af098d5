/*
 * Maps the addresses of the check-in, prize draw, sign-up, booking and lottery pages to their
 * titles and Vue components. Each `component` is a function around a dynamic import, so the code
 * of a page is requested when that function is called, not when this list loads. Paths and source
 * folders are independent of each other: `signdesk` leads to `checkin`, and `coursegoods` to
 * `outings`.
 */
import type { PageEntry } from '@/platform/pageStack'

/**
 * `satisfies` checks the entries against `PageEntry` but keeps their inferred type, so an entry
 * that doesn't fit fails the type check here.
 */
export default [
  { path: 'pages/subPages/signdesk/index/index', title: '签到首页', component: () => import('./checkin/CheckIn.vue') },
  { path: 'pages/subPages/signdesk/rank/rank', title: '签到排行', component: () => import('./checkin/Ranking.vue') },
  {
    path: 'pages/subPages/signdesk/record/record',
    title: '签到记录',
    component: () => import('./checkin/Records.vue'),
  },
  { path: 'pages/subPages2/drawGame/drawGame', title: '抽奖页面', component: () => import('./draw/Draw.vue') },
  { path: 'pages/subPages2/drawGame/myPrize', title: '我的奖品', component: () => import('./draw/MyPrizes.vue') },
  {
    path: 'pages/subPages2/drawGame/gameIntegral',
    title: '获取积分',
    component: () => import('./draw/EarnPoints.vue'),
  },
  {
    path: 'pages/subPages2/coursegoods/coursegoods',
    title: '课程报名',
    component: () => import('./outings/ActivityPage.vue'),
  },
  {
    path: 'pages/subPages2/booked/bookedInformation/bookedInformation',
    title: '预约信息',
    component: () => import('./bookings/Bookings.vue'),
  },
  {
    path: 'pages/subPages2/booked/bookedTime/bookedTime',
    title: '预约时间',
    component: () => import('./bookings/BookingForm.vue'),
  },
  {
    path: 'pages/subPages2/booked/reservationList/reservationList',
    title: '预约列表',
    component: () => import('./bookings/MerchantBookings.vue'),
  },
  {
    path: 'pages/subPages2/lottery/lotteryIndex/lotteryIndex',
    title: '抽奖详情',
    component: () => import('./lottery/LotteryRound.vue'),
  },
  {
    path: 'pages/subPages2/lottery/lotteryList/lotteryList',
    title: '购物抽奖',
    component: () => import('./lottery/GoodsList.vue'),
  },
  {
    path: 'pages/subPages2/lottery/lotteryCode/lotteryCode',
    title: '抽奖码',
    component: () => import('./lottery/Codes.vue'),
  },
  {
    path: 'pages/subPages2/lottery/previous/previous',
    title: '往期活动',
    component: () => import('./lottery/PastRounds.vue'),
  },
  {
    path: 'pages/subPages2/coursegoods/establishDoods/establishDoods',
    title: '新增活动',
    // If the component file moves, only the import changes. The path is the address of the page
    // and has to stay as it is.
    component: () => import('./outings/ActivityForm.vue'),
  },
] satisfies PageEntry[]
