import type { Filters, Menus, Pages, Subjects } from '../areas.ts'
import { allAnd, classes, options, tabs } from '../city/filters.ts'
import { banner, goods, scene } from '../home/sections.ts'

export const filters: Filters = {
  3: {
    top: tabs(['排序', 'orders'], ['分类', 'class']),
    class: allAnd(classes('居家', '美食', '数码', '卡券')),
    orders: options('综合 积分从低到高 积分从高到低 兑换最多', 1),
  },
}

/** The bottom menus of its pages, by their type: label, page and icon of each item. */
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

/** The pages that operators have laid out, by the type that leads to them. */
export const pages: Pages = {
  3: {
    title: '一起拼',
    sections: (ask) => [banner(scene('market')), goods(ask, 'fightgroup_goods', 'tvfightgroup', 12)],
  },
  4: { title: '领券中心', sections: (ask) => [banner(scene('street')), goods(ask, 'coupon_goods', 'coupon', 12)] },
  5: { title: '砍价', sections: (ask) => [banner(scene('tea')), goods(ask, 'bargain_goods2', 'bargain', 12)] },
}

export const subjects: Subjects = {
  'pages/subPages/goods/index': (city, id) => {
    const { name, about, price, picture } = city.goods(id)
    return { title: name, desc: about, price, img: picture }
  },
}
