/*
 * Defines the hotel menu under key 23 and the hotel landing page under key 7, as data that refers
 * to app pages by path.
 */
import type { Menus, Pages } from '../city/area.ts'
import { bannerSection, getNearbyStorePictures, goodsSection, picturesSection, sceneSlide } from '../home/sections.ts'

export const menus: Menus = {
  23: [
    ['酒店首页', 'pagesA/hotelhomepage/hotelhomepage', 'home'],
    ['找酒店', 'pagesA/hotelhomepage/hotellist/hotellist', 'hotel'],
    ['我的订单', 'pages/subPages/orderList/orderList', 'order'],
  ],
}

export const pages: Pages = {
  7: {
    title: '住一晚',
    // A function, because the nearby pictures and the goods depend on the context of the request.
    sections: (context) => [
      bannerSection(sceneSlide('harbour', 'pagesA/hotelhomepage/hotelhomepage')),
      picturesSection(getNearbyStorePictures(context, '5', 4), 2),
      goodsSection(context, 'groupon_goods3', 'groupon', 4, '5'),
      goodsSection(context, 'rush_goods3', 'rush', 4, '5'),
    ],
  },
}
