import type { Menus, Pages, Subjects } from '../city/area.ts'
import { homeServices } from '../home/content.ts'
import { banner, buttons, goods, menu, scene, search, title } from '../home/sections.ts'

const homemaking = 'pages/subPages2/homemaking'

/** The bottom menus of its pages, by their type: label, page and icon of each item. */
export const menus: Menus = {
  18: [
    ['家政', 'pages/mainPages/index/diypage?type=18', 'home'],
    ['服务商', 'pages/subPages2/homemaking/homemakingMerchant/homemakingMerchant', 'people'],
    ['发布需求', 'pages/subPages2/homemaking/postDemand/postDemand', 'add'],
    ['需求', 'pages/subPages2/homemaking/customerDemand/customerDemand', 'order'],
    ['我的', 'pages/subPages2/homemaking/homeUser/homeUser', 'mine'],
  ],
}

/** The pages that operators have laid out, by the type that leads to them. */
export const pages: Pages = {
  18: {
    title: '家政维修',
    sections: (ask) => [
      search('什么活要人搭把手？', 4, '#2f7d6d'),
      banner(scene('street')),
      menu(
        buttons([
          ['保洁', 'broom', `${homemaking}/homemakingMerchant/homemakingMerchant`],
          ['家电清洗', 'soap', `${homemaking}/homemakingMerchant/homemakingMerchant`],
          ['搬家', 'delivery-truck', `${homemaking}/homemakingMerchant/homemakingMerchant`],
          ['水电', 'wrench', `${homemaking}/homemakingMerchant/homemakingMerchant`],
          ['发布需求', 'memo', `${homemaking}/postDemand/postDemand`],
          ['客户需求', 'clipboard', `${homemaking}/customerDemand/customerDemand`],
          ['我来服务', 'handshake', `${homemaking}/serviceIn/serviceIn`],
          ['我的订单', 'receipt', `${homemaking}/myorderForm/myorderForm`],
        ]),
        { rownum: '4', pagenum: '8' },
      ),
      homeServices(ask),
      title('先付先排', '不满意，重做一次'),
      ...(['rush', 'groupon', 'coupon'] as const).map((kind) => goods(ask, `${kind}_goods`, kind, 4, '3')),
    ],
  },
}

export const subjects: Subjects = {
  'pages/subPages2/homemaking/homemakingDetails/homemakingDetails': () => ({
    title: '深度保洁三小时',
    desc: '两人上门 · 不满意重做',
    price: 199,
    img: '/pictures/goods/broom_bucket_sponge.png',
  }),
}
