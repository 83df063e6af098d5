/*
 * Describes the menus, the weekend page and the share cards of the activities as data for the
 * shared types in `area.ts`. Menu entries are fixed, while page sections and share cards are
 * functions, so they are built when called and can use the current city.
 */
import type { Menus, Pages, ShareCards } from '../city/area.ts'
import { sortTabsSection, storesSection } from '../home/content.ts'
import { bannerSection, goodsSection, sceneSlide, titleSection } from '../home/sections.ts'
import { lotteryTitle } from './lottery.ts'

/**
 * The keys have to match what pages ask for: the draw page calls `getMenu` with `draw`.
 */
export const menus: Menus = {
  draw: [
    ['抽奖', 'pages/subPages2/drawGame/drawGame?id=1', 'collect'],
    ['我的奖品', 'pages/subPages2/drawGame/myPrize', 'card'],
    ['签到', 'pages/subPages/signdesk/index/index', 'sign'],
    ['积分商城', 'pages/subPages/integral/integralShop/integralShop', 'points'],
  ],
  11: [
    ['签到', 'pages/subPages/signdesk/index/index', 'sign'],
    ['排行', 'pages/subPages/signdesk/rank/rank', 'rank'],
    ['记录', 'pages/subPages/signdesk/record/record', 'order'],
    ['抽奖', 'pages/subPages2/drawGame/drawGame?id=1', 'collect'],
    ['积分商城', 'pages/subPages/integral/integralShop/integralShop', 'points'],
  ],
}

export const pages: Pages = {
  6: {
    title: '周末去哪儿',
    sections: (context) => [
      bannerSection(sceneSlide('lake'), sceneSlide('tea'), sceneSlide('harbour')),
      storesSection(context, 'shop4', 6, '4'),
      titleSection('一家人去', '先买后约，不去就退'),
      goodsSection(context, 'groupon_goods3', 'groupon', 6, '4', { sort_icon: '1' }),
      titleSection('说走就走', '今天还有位置'),
      goodsSection(context, 'rush_goods', 'rush', 6, '4'),
      titleSection('一起去', '报个名，到点集合'),
      sortTabsSection('activity', '推荐 人气 价格 距离'),
    ],
  },
}

const luckyDraw = () => ({
  title: '幸运抽奖',
  desc: '每天三次机会 · 积分、好面和一卡通',
  img: '/pictures/goods/wrapped-gift_party-popper.png',
})

/**
 * The keys are page paths without a query. Both draw pages share one card, and the last entry uses
 * the id to describe the goods being shared.
 */
export const shareCards: ShareCards = {
  'pages/subPages2/drawGame/drawGame': luckyDraw,
  'pages/subPages2/drawGame/gameIntegral': luckyDraw,
  'pages/subPages2/lottery/lotteryIndex/lotteryIndex': () => ({
    title: lotteryTitle,
    desc: '你来看看，我就多一个抽奖码',
    img: '/pictures/goods/wrapped-gift_party-popper.png',
  }),
  'pages/subPages2/coursegoods/coursegoods': (city, id) => {
    const { name, about, price, picture } = city.goods(id)
    return { title: name, desc: about, price, img: picture }
  },
}
