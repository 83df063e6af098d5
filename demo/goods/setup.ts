/*
 * Defines the filters, bottom menus, page layouts and share cards that index.ts passes on for the
 * goods demo. Filters and menus are fixed data built on load. Pages and share cards hold functions
 * instead, so their goods, prices and names are looked up when a page or card is requested. Most
 * share cards start from `goodsSubject` and replace its texts.
 */
import type { Filters, Menus, Pages, ShareCards } from '../city/area.ts'
import type { City } from '../city/city.ts'
import { createCategories, createFilterTabs, numberOptions, toFilterOptionsWithAll } from '../city/filters.ts'
import { getMinPrice } from '../city/goods.ts'
import { getById } from '../city/records.ts'
import { bannerSection, goodsSection, sceneSlide } from '../home/sections.ts'
import { bargains } from './bargains.ts'

/**
 * The positions of these names go with the numbers in pointsMall.ts: 积分从低到高 is second and sorts as
 * 2, 卡券 is fourth and belongs to class 4. Reordering them means changing `classes` and `orders`
 * there too.
 */
export const filters: Filters = {
  3: {
    top: createFilterTabs(['排序', 'orders'], ['分类', 'class']),
    class: toFilterOptionsWithAll(createCategories('居家', '美食', '数码', '卡券')),
    orders: numberOptions('综合 积分从低到高 积分从高到低 兑换最多', 1),
  },
}

export const menus: Menus = {
  7: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['全部砍价', 'pages/subPages/bargin/barginlist/barginlist', 'class'],
    ['我的订单', 'pages/subPages/orderList/orderList', 'order'],
  ],
  10: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['积分商城', 'pages/subPages/integral/integralShop/integralShop', 'points'],
    ['签到', 'pages/subPages/signdesk/index/index', 'sign'],
    ['积分记录', 'pages/subPages/IntegralRecord/IntegralRecord', 'order'],
  ],
}

/**
 * `sections` is a function because `goodsSection` needs the context of the request.
 */
export const pages: Pages = {
  3: {
    title: '一起拼',
    sections: (context) => [
      bannerSection(sceneSlide('market')),
      goodsSection(context, 'fightgroup_goods', 'tvfightgroup', 12),
    ],
  },
  4: {
    title: '领券中心',
    sections: (context) => [bannerSection(sceneSlide('street')), goodsSection(context, 'coupon_goods', 'coupon', 12)],
  },
  5: {
    title: '砍价',
    sections: (context) => [bannerSection(sceneSlide('tea')), goodsSection(context, 'bargain_goods2', 'bargain', 12)],
  },
}

const goodsSubject = (city: City, id: string | number) => {
  const goods = city.goods(id)
  return { title: goods.name, desc: goods.about, price: getMinPrice(goods), img: goods.picture }
}

export const shareCards: ShareCards = {
  'pages/subPages/goods/index': goodsSubject,
  'pages/subPages/group/assemble/assemble': (city, id) => {
    // The spread comes first so that the new title and description replace those of the goods,
    // while price and picture stay.
    const subject = goodsSubject(city, id)
    return { ...subject, title: `一起拼：${subject.title}`, desc: `人齐了只要 ${subject.price} 元，就差你了` }
  },
  'pages/subPages/special/rushspeci/rushspeci': () => ({
    title: '一日三餐，限时开抢',
    desc: '从早上的一碗面，到晚上的一盏灯',
    img: '/pictures/scenes/market.png',
  }),
  'pages/subPages/bargin/barginDetail/barginDetail': (city, id) => {
    // The id here belongs to a bargain, not to goods. The bargain is found first, and its `goods`
    // then leads to the subject.
    const subject = goodsSubject(city, getById(bargains(city), id, '没有找到这次砍价').goods)
    return { ...subject, title: `帮我砍一刀：${subject.title}`, desc: `最低能砍到 ${subject.price} 元` }
  },
}
