/*
 * Declares, as plain data, the filter bar, the sections of the 周边好店 page and the card shown when a
 * store is shared. Only the page sections and the card are functions, evaluated with the current
 * context or store.
 */
import type { Filters, Pages, ShareCards } from '../city/area.ts'
import { areaListQuery, defaultTabs, storeSortOptions, toFilterOptionsWithAll } from '../city/filters.ts'
import { storeCategories } from '../city/stores.ts'
import { storesSection, storeTabsSection } from '../home/content.ts'
import {
  bannerSection,
  goodsListUrl,
  goodsSection,
  operatorPageUrl,
  sceneSlide,
  titleSection,
} from '../home/sections.ts'

export const filters: Filters = {
  2: {
    top: defaultTabs,
    area: areaListQuery,
    class: toFilterOptionsWithAll(storeCategories, true),
    orders: storeSortOptions,
  },
}

export const pages: Pages = {
  2: {
    title: '周边好店',
    // Built on each call, because the store and goods sections take their content from the
    // context. The sections appear in the order of this array.
    sections: (context) => [
      bannerSection(sceneSlide('street'), sceneSlide('tea')),
      titleSection('离你最近', '推门就是老板', 'pages/mainPages/store/list'),
      storesSection(context, 'shop3', 9),
      titleSection('正在抢购', '好价只有几个钟头', goodsListUrl(3)),
      goodsSection(context, 'rush_goods2', 'rush', 8),
      titleSection('砍价', '找邻居帮一把', operatorPageUrl(5)),
      goodsSection(context, 'bargain_goods', 'bargain', 6),
      titleSection('城里的店', '远的也值得走一趟'),
      storeTabsSection(),
    ],
  },
}

export const shareCards: ShareCards = {
  'pages/mainPages/store/index': (city, id) => {
    const { name, address, logo } = city.store(id)
    return { title: name, desc: address, img: logo }
  },
}
