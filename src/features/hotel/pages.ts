import type { PageEntry } from '@/platform/pages'

export default [
  { path: 'pagesA/hotelhomepage/hotelhomepage', title: '酒店首页' },
  { path: 'pagesA/hotelhomepage/hotellist/hotellist', title: '酒店列表' },
  { path: 'pagesA/hotelhomepage/Hoteldetails/Hoteldetails', title: '酒店详情' },
  { path: 'pagesA/hotelhomepage/hotelconfirmorder/hotelconfirmorder', title: '下单页面' },
  { path: 'pagesA/hotelhomepage/roomlist/roomlist', title: '房间列表' },
  { path: 'pagesA/hotelhomepage/hoteledit/hoteledit', title: '房间编辑' },
] satisfies PageEntry[]
