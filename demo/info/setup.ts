import type { Menus, Subjects } from '../city/area.ts'
import { articleOf } from './articles.ts'

/** The bottom menus of its pages, by their type: label, page and icon of each item. */
export const menus: Menus = {
  12: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['头条', 'pages/mainPages/headline/index', 'news'],
    ['我的', 'pages/mainPages/userCenter/userCenter', 'mine'],
  ],
}

export const subjects: Subjects = {
  'pages/mainPages/headline/headlineDetail': (city, id) => {
    const { title, summary, picture } = articleOf(city, id)
    return { title, desc: summary, img: picture }
  },
}
