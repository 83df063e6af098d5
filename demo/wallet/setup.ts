/*
 * Defines the menu under key 17, each entry with label, page path and key.
 */
import type { Menus } from '../city/area.ts'

export const menus: Menus = {
  17: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['一卡通', 'pages/mainPages/memberCard/memberCard', 'card'],
    ['我的', 'pages/mainPages/userCenter/userCenter', 'mine'],
  ],
}
