/*
 * Describes how business cards and the phone book appear in the rest of the city: their list
 * filters, menus, share cards and the page of the cards. The tables are read by key, with 4 and 13
 * for cards and 6 and 19 for the phone book. Share cards are keyed by page path and look up their
 * entry when called.
 */
import type { Filters, Menus, Pages, ShareCards } from '../city/area.ts'
import { areaListQuery, defaultTabs, numberOptions, storeSortOptions, toFilterOptionsWithAll } from '../city/filters.ts'
import { bannerSection, sceneSlide } from '../home/sections.ts'
import { getBusinessCard } from './cards.ts'
import { cardCategories } from './firstCards.ts'
import { phoneBookCategories } from './firstMerchants.ts'
import { findStoreMerchant, getMerchant } from './merchants.ts'

export const filters: Filters = {
  4: {
    top: defaultTabs,
    area: areaListQuery,
    class: toFilterOptionsWithAll(cardCategories, true),
    orders: numberOptions('最新 人气最高 离我最近', 1),
  },
  6: {
    top: defaultTabs,
    area: areaListQuery,
    class: toFilterOptionsWithAll(phoneBookCategories, true),
    orders: storeSortOptions,
  },
}

export const menus: Menus = {
  13: [
    ['名片广场', 'pages/mainPages/index/diypage?type=13', 'people'],
    ['名片夹', 'pages/subPages/businesscard/mycard/mycard', 'collect'],
    ['我的名片', 'pages/subPages/businesscard/carddetail/renewcarddetail', 'card'],
  ],
  19: [
    ['电话本', 'pages/subPages2/phoneBook/phoneBook', 'phone'],
    ['分类', 'pages/subPages2/phoneBook/phoneClass/phoneClass', 'class'],
    ['入驻', 'pages/subPages2/phoneBook/enterForm/enterForm', 'add'],
    ['收藏', 'pages/subPages2/phoneBook/yellowGoods/yellowGoods', 'collect'],
    ['我的', 'pages/subPages2/phoneBook/myGoods/myGoods', 'mine'],
  ],
}

export const pages: Pages = {
  13: { title: '名片广场', sections: () => [bannerSection(sceneSlide('harbour'))] },
}

export const shareCards: ShareCards = {
  'pages/subPages/businesscard/carddetail/carddetail': (city, id) => {
    // An empty company or position is filtered out, so no stray dot is left beside the other.
    const { name, company, position, logo } = getBusinessCard(city, id)
    return { title: name, desc: [company, position].filter(Boolean).join(' · '), img: logo }
  },
  'pages/subPages2/phoneBook/logistics/logistics': (city, id) => {
    // The id is tried as a store's first, and getMerchant is asked only if that finds nothing.
    const { name, about, logo } = findStoreMerchant(city, id) ?? getMerchant(city, id)
    return { title: name, desc: about, img: logo }
  },
}
