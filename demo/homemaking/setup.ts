/*
 * Describes how the home services area looks in the app: its menu, its landing page and the card
 * for sharing a service. The menu and the page are both stored under key 18, the same number as in
 * the `type=18` link of the first menu entry, so these must change together. The page is put
 * together from shared section builders, while its service list comes from `homeServicesSection`.
 * Share cards read the service from the city's records.
 */
import type { Menus, Pages, ShareCards } from '../city/area.ts'
import {
  bannerSection,
  menuButtons,
  menuSection,
  sceneSlide,
  searchSection,
  titleSection,
  toKeyedRecord,
} from '../home/sections.ts'
import { homeServicesSection } from './listing.ts'
import { getService } from './services.ts'

const homemaking = 'pages/subPages2/homemaking'

export const menus: Menus = {
  18: [
    ['家政', 'pages/mainPages/index/diypage?type=18', 'home'],
    ['服务商', 'pages/subPages2/homemaking/homemakingMerchant/homemakingMerchant', 'people'],
    ['发布需求', 'pages/subPages2/homemaking/postDemand/postDemand', 'add'],
    ['需求', 'pages/subPages2/homemaking/customerDemand/customerDemand', 'order'],
    ['我的', 'pages/subPages2/homemaking/homeUser/homeUser', 'mine'],
  ],
}

export const pages: Pages = {
  18: {
    title: '家政维修',
    // A function rather than a fixed list, because `homeServicesSection` needs the context of the
    // request. The menu has eight buttons, the same number as its `pagenum`.
    sections: (context) => [
      searchSection('什么活要人搭把手？', 4, '#2f7d6d'),
      bannerSection(sceneSlide('street')),
      menuSection(
        menuButtons([
          ['保洁', 'broom', `${homemaking}/homemakingMerchant/homemakingMerchant?onelevelid=1&title=保洁`],
          ['家电清洗', 'soap', `${homemaking}/homemakingMerchant/homemakingMerchant?onelevelid=2&title=家电清洗`],
          ['搬家', 'delivery-truck', `${homemaking}/homemakingMerchant/homemakingMerchant?onelevelid=3&title=搬家`],
          [
            '水电',
            'wrench',
            `${homemaking}/homemakingMerchant/homemakingMerchant?onelevelid=4&twolevelid=41&title=水电`,
          ],
          ['发布需求', 'memo', `${homemaking}/postDemand/postDemand`],
          ['客户需求', 'clipboard', `${homemaking}/customerDemand/customerDemand`],
          ['我来服务', 'handshake', `${homemaking}/serviceIn/serviceIn`],
          ['我的订单', 'receipt', `${homemaking}/myorderForm/myorderForm?type=1`],
        ]),
        { rownum: '4', pagenum: '8' },
      ),
      homeServicesSection(context),
      titleSection('都在这里', '店铺和邻居，一起比一比'),
      {
        id: 'options2',
        style: { marginBottom: 0, background: '#f7f7f7', selectBg: '#2f7d6d', defaultBg: '#5a6068' },
        data: toKeyedRecord([
          { name: '服务商家', request_link: 'p=housekeep&do=getNewStorelist', orders: 1 },
          { name: '服务项目', request_link: 'p=housekeep&do=getServicelist' },
          { name: '客户需求', request_link: 'p=housekeep&do=getDemandlist', orders: 1 },
        ]),
      },
    ],
  },
}

export const shareCards: ShareCards = {
  'pages/subPages2/homemaking/homemakingDetails/homemakingDetails': (city, id) => {
    // The card takes its values from the current record, so a changed title or price shows up the
    // next time a card is made. `detail` can serve as the description because it is plain text.
    const { title, price, thumb, detail } = getService(city, id)
    return { title, desc: detail, price, img: thumb }
  },
}
