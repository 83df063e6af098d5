import type { PageEntry } from '@/platform/pages'

export default [
  { path: 'pages/subPages/signdesk/index/index', title: '签到首页' },
  { path: 'pages/subPages/signdesk/rank/rank', title: '签到排行' },
  { path: 'pages/subPages/signdesk/record/record', title: '签到记录' },
  { path: 'pages/subPages2/drawGame/drawGame', title: '抽奖页面' },
  { path: 'pages/subPages2/drawGame/myPrize', title: '我的奖品' },
  { path: 'pages/subPages2/drawGame/gameIntegral', title: '获取积分' },
  { path: 'pages/subPages2/coursegoods/coursegoods', title: '课程报名' },
  { path: 'pages/subPages2/booked/bookedInformation/bookedInformation', title: '预约信息' },
  { path: 'pages/subPages2/booked/bookedTime/bookedTime', title: '预约时间' },
  { path: 'pages/subPages2/booked/reservationList/reservationList', title: '预约列表' },
  { path: 'pages/subPages2/lottery/lotteryIndex/lotteryIndex', title: '抽奖详情' },
  { path: 'pages/subPages2/lottery/lotteryList/lotteryList', title: '购物抽奖' },
  { path: 'pages/subPages2/lottery/lotteryCode/lotteryCode', title: '抽奖码' },
  { path: 'pages/subPages2/lottery/previous/previous', title: '往期活动' },
] satisfies PageEntry[]
