/*
 * Sets the menu under key 12 and builds share cards for articles.
 */
import type { Menus, ShareCards } from '../city/area.ts'
import { getArticle } from './articles.ts'

export const menus: Menus = {
  12: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['头条', 'pages/mainPages/headline/index', 'news'],
    ['我的', 'pages/mainPages/userCenter/userCenter', 'mine'],
  ],
}

export const shareCards: ShareCards = {
  'pages/mainPages/headline/headlineDetail': (city, id) => {
    // The card is built on each call, for the city and article given.
    const { title, summary, picture } = getArticle(city, id)
    return { title, desc: summary, img: picture }
  },
}
