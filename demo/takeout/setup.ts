/*
 * Describes the filters of the takeout list and the sections of the takeout page as data. The
 * filters are fixed, while `sections` is a function of the context, because some of its sections
 * are filled from the city's stores and goods at the time of the call.
 */
import type { Filters, Pages } from '../city/area.ts'
import {
  areaListQuery,
  createCategories,
  createFilterTabs,
  defaultTabs,
  jobTypes,
  salaryRanges,
  storeSortOptions,
  toFilterOptionsWithAll,
} from '../city/filters.ts'
import { storesSection } from '../home/content.ts'
import {
  bannerSection,
  goodsListUrl,
  goodsSection,
  operatorPageUrl,
  sceneSlide,
  searchSection,
  titleSection,
  toKeyedRecord,
} from '../home/sections.ts'

/**
 * The takeout list looks up the chosen category in `classes` of the menu actions, where a number
 * without an entry matches no store. A category added here therefore needs an entry there too.
 */
export const filters: Filters = {
  // The list of job seekers uses the same filters. The takeout list ignores the last two.
  5: {
    top: [...defaultTabs, ...createFilterTabs(['工作性质', 'job_type'], ['月薪', 'salary'])],
    area: areaListQuery,
    class: toFilterOptionsWithAll(createCategories('快餐 盖饭 汉堡', '甜品饮料 奶茶 蛋糕', '夜宵', '生鲜', '超市')),
    orders: storeSortOptions,
    job_type: jobTypes,
    salary: salaryRanges,
  },
}

export const pages: Pages = {
  1: {
    title: '吃在青澜',
    // `slice(-5)` announces the last five stores of the city's list, or all of them if there are
    // fewer.
    sections: (context) => [
      searchSection('今天吃点什么？', 1),
      bannerSection(sceneSlide('market', goodsListUrl(4)), sceneSlide('harbour')),
      {
        id: 'shop_join',
        params: { button: '我要入驻' },
        data: toKeyedRecord(context.city.stores.slice(-5).map((store) => ({ storename: `${store.name} 已入驻` }))),
      },
      goodsSection(context, 'citydelivery_goods', 'citydelivery', 6, '1', { title: '外卖送到家', show_more: '1' }),
      titleSection('附近吃什么', '走几步就到', 'pages/mainPages/store/list'),
      storesSection(context, 'shop3', 8, '1'),
      titleSection('正在抢', '卖完就收摊'),
      goodsSection(context, 'rush_goods', 'rush', 5, '1'),
      titleSection('坐下来慢慢吃', '团购套餐，到店出示券码'),
      goodsSection(context, 'groupon_goods3', 'groupon', 4, '1', { buy_user: '1' }),
      titleSection('先领一张券', '到店就能用', operatorPageUrl(4)),
      goodsSection(context, 'coupon_goods4', 'coupon', 6, '1'),
    ],
  },
}
