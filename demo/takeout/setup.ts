import type { Filters, Pages } from '../city/area.ts'
import { allAnd, area, classes, jobTypes, near, salaries, tabs, usual } from '../city/filters.ts'
import { stores } from '../home/content.ts'
import { all, banner, goods, keyed, page, scene, search, title } from '../home/sections.ts'

export const filters: Filters = {
  // Also those of people who look for work. Takeout stores have no panel for the last two.
  5: {
    top: [...usual, ...tabs(['工作性质', 'job_type'], ['月薪', 'salary'])],
    area,
    class: allAnd(classes('快餐 盖饭 汉堡', '甜品饮料 奶茶 蛋糕', '夜宵', '生鲜', '超市')),
    orders: near,
    job_type: jobTypes,
    salary: salaries,
  },
}

/** The pages that operators have laid out, by the type that leads to them. */
export const pages: Pages = {
  1: {
    title: '吃在青澜',
    sections: (ask) => [
      search('今天吃点什么？', 1),
      banner(scene('market', all(4)), scene('harbour')),
      {
        id: 'shop_join',
        params: { button: '我要入驻' },
        data: keyed(ask.city.stores.slice(-5).map((store) => ({ storename: `${store.name} 已入驻` }))),
      },
      goods(ask, 'citydelivery_goods', 'citydelivery', 6, '1', { title: '外卖送到家', show_more: '1' }),
      title('附近吃什么', '走几步就到', 'pages/mainPages/store/list'),
      stores(ask, 'shop3', 8, '1'),
      title('正在抢', '卖完就收摊'),
      goods(ask, 'rush_goods', 'rush', 5, '1'),
      title('坐下来慢慢吃', '团购套餐，到店出示券码'),
      goods(ask, 'groupon_goods3', 'groupon', 4, '1', { buy_user: '1' }),
      title('先领一张券', '到店就能用', page(4)),
      goods(ask, 'coupon_goods4', 'coupon', 6, '1'),
    ],
  },
}
