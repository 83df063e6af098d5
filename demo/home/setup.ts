/*
 * Supplies the menu, the operator pages and a notice as data. The pages hold functions instead of
 * finished sections, so HomePage can build the content from the context of each request.
 */
import type { Menus, NoticeRow, Pages } from '../city/area.ts'
import { createScannedPage } from './designedPages.ts'
import { createEmptySections, createEverySection } from './everySection.ts'

export const menus: Menus = {
  platform: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['好店', 'pages/mainPages/store/list', 'store'],
    ['头条', 'pages/mainPages/headline/index', 'news'],
    ['订单', 'pages/subPages/orderList/orderList', 'order'],
    ['我的', 'pages/mainPages/userCenter/userCenter', 'mine'],
  ],
}

/**
 * The keys are the types used in page links.
 */
export const pages: Pages = {
  all: { title: '全部栏目', music: '/music/lake.wav', sections: createEverySection },
  scanned: { title: '扫码直达', sections: createScannedPage },
  empty: { title: '空栏目', sections: createEmptySections },
}

/**
 * The ids passed here match gifts.ts, and each link text fits the state of its gift there.
 */
const gift = (id: number, text: string) => `<p><a href="pages/mainPages/index/index?isred=${id}">${text}</a></p>`

export const notices = (): NoticeRow[] => [
  {
    id: 17001,
    ago: 3,
    title: '邻居之间，红包可以转赠了',
    content: `<p>用不上的红包，送给用得上的人。一份礼物只能领一次，先到先得。</p>${gift(17001, '许星野送出的红包，还等着人领')}${gift(17002, '这一份已经有主了')}${gift(17003, '这一份被主人收回了')}`,
  },
]
