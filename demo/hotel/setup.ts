import type { Menus, Pages } from '../city/area.ts'
import { banner, goods, pictures, scene, storesNear } from '../home/sections.ts'

/** The bottom menus of its pages, by their type: label, page and icon of each item. */
export const menus: Menus = {
  23: [
    ['酒店首页', 'pagesA/hotelhomepage/hotelhomepage', 'home'],
    ['找酒店', 'pagesA/hotelhomepage/hotellist/hotellist', 'hotel'],
    ['我的订单', 'pages/subPages/orderList/orderList', 'order'],
  ],
}

/** The pages that operators have laid out, by the type that leads to them. */
export const pages: Pages = {
  7: {
    title: '住一晚',
    sections: (ask) => [
      banner(scene('harbour', 'pagesA/hotelhomepage/hotelhomepage')),
      pictures(storesNear(ask, '5', 4), 2),
      goods(ask, 'groupon_goods3', 'groupon', 4, '5'),
      goods(ask, 'rush_goods3', 'rush', 4, '5'),
    ],
  },
}
