import type { Menus, Pages } from '../areas.ts'
import { everySection } from './designedPages.ts'

/** The bottom menus of its pages, by their type: label, page and icon of each item. */
export const menus: Menus = {
  platform: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['好店', 'pages/mainPages/store/list', 'store'],
    ['头条', 'pages/mainPages/headline/index', 'news'],
    ['订单', 'pages/subPages/orderList/orderList', 'order'],
    ['我的', 'pages/mainPages/userCenter/userCenter', 'mine'],
  ],
}

export const pages: Pages = {
  all: { title: '全部栏目', music: '/music/lake.wav', sections: everySection },
}
