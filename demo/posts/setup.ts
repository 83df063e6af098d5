/*
 * Holds the entries for posts in the app's filters, menus and share cards. They are plain data,
 * except for the function that builds a card from a post.
 */
import type { Filters, Menus, ShareCards } from '../city/area.ts'
import { areaListQuery, defaultTabs, numberOptions, toFilterOptionsWithAll } from '../city/filters.ts'
import { getPost, postCategories } from './posts.ts'

export const filters: Filters = {
  1: {
    top: defaultTabs,
    area: areaListQuery,
    class: toFilterOptionsWithAll(postCategories),
    orders: numberOptions('最新发布 浏览最多 分享最多 点赞最多'),
  },
}

/**
 * The two menus differ only in the page that the third entry opens.
 */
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

export const shareCards: ShareCards = {
  'pages/subPages/postDetails/postDetails': (city, id) => {
    // The author's own title comes first, then the first 24 characters of the text. A post without
    // pictures gets a street scene.
    const { content, pictures, shareTitle } = getPost(city, id)
    return {
      title: shareTitle || content.slice(0, 24),
      desc: content,
      img: pictures[0] ?? '/pictures/scenes/street.png',
    }
  },
}
