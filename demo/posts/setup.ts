import type { Filters, Menus, Subjects } from '../city/area.ts'
import { allAnd, area, options, usual } from '../city/filters.ts'
import { postClasses, postOf } from './posts.ts'

export const filters: Filters = {
  1: { top: usual, area, class: allAnd(postClasses), orders: options('最新发布 浏览最多 分享最多 点赞最多') },
}

/** The bottom menus of its pages, by their type: label, page and icon of each item. */
export const menus: Menus = {
  9: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['同城信息', 'pages/mainPages/pocketIInformant/pocketIInformant', 'find'],
    ['发布', 'pages/mainPages/sendInformation/sendInformation', 'add'],
    ['我的帖子', 'pages/subPages/myPost/myPost', 'mine'],
  ],
  91: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['同城信息', 'pages/mainPages/pocketIInformant/pocketIInformant', 'find'],
    ['发布', 'pages/subPages2/sendInform/sendInform', 'add'],
    ['我的帖子', 'pages/subPages/myPost/myPost', 'mine'],
  ],
}

export const subjects: Subjects = {
  'pages/subPages/postDetails/postDetails': (city, id) => {
    const { content, pictures, shareTitle } = postOf(city, id)
    return {
      title: shareTitle || content.slice(0, 24),
      desc: content,
      img: pictures[0] ?? '/pictures/scenes/street.png',
    }
  },
}
