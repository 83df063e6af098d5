import type { Menus } from '../city/area.ts'

/** The bottom menus of its pages, by their type: label, page and icon of each item. */
export const menus: Menus = {
  20: [
    ['房产首页', 'pages/subPages2/houseproperty/houseproperty', 'house'],
    ['小区', 'pages/subPages2/houseproperty/residentiallist/residentiallist', 'class'],
    ['资讯', 'pages/subPages2/houseproperty/realestateinformation/realestateinformation', 'news'],
    ['我的', 'pages/subPages2/houseproperty/personalcenter/personalcenter', 'mine'],
  ],
  21: [
    ['房产首页', 'pages/subPages2/houseproperty/houseproperty', 'house'],
    ['新房', 'pages/subPages2/houseproperty/anewhouse/anewhouse', 'home'],
    ['二手房', 'pages/subPages2/houseproperty/secondhandhouse/secondhandhouse', 'class'],
    ['租房', 'pages/subPages2/houseproperty/rentahouse/rentahouse', 'order'],
  ],
}
