/*
 * Registers the hotel pages with their titles and components, which load only when `component` is
 * called. `hotelPages` in stay.ts builds four of these paths again for links, so a path changed
 * here must be changed there too.
 */
import type { PageEntry } from '@/platform/pageStack'

export default [
  { path: 'pagesA/hotelhomepage/hotelhomepage', title: '酒店首页', component: () => import('./HotelHome.vue') },
  { path: 'pagesA/hotelhomepage/hotellist/hotellist', title: '酒店列表', component: () => import('./HotelList.vue') },
  {
    path: 'pagesA/hotelhomepage/Hoteldetails/Hoteldetails',
    title: '酒店详情',
    component: () => import('./HotelPage.vue'),
  },
  {
    path: 'pagesA/hotelhomepage/hotelconfirmorder/hotelconfirmorder',
    title: '下单页面',
    component: () => import('./RoomBooking.vue'),
  },
  { path: 'pagesA/hotelhomepage/roomlist/roomlist', title: '房间列表', component: () => import('./RoomList.vue') },
  { path: 'pagesA/hotelhomepage/hoteledit/hoteledit', title: '房间编辑', component: () => import('./RoomForm.vue') },
] satisfies PageEntry[]
