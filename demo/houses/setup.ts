/*
 * Describes the two start pages of the housing area and their menus. `menus` and `pages` use the
 * same keys, 20 and 21, so an entry in one belongs to the page with that key in the other. Page 20
 * also shows live counts, which `count` gets from the search code, and both pages end with the
 * same tabs.
 */
import type { ActionContext } from '../city/actions.ts'
import type { Menus, Pages, Section } from '../city/area.ts'
import { bannerSection, menuButtons, menuSection, sceneSlide, titleSection, toKeyedRecord } from '../home/sections.ts'
import type { ListingKind } from './data.ts'
import { countHomes } from './search.ts'

const houses = 'pages/subPages2/houseproperty'
const news = 'pages/mainPages/headline/index?cate_one=5'
/**
 * Keyed by listing kind, so that menus, buttons, banners and count cards share one path for each.
 * A new kind needs an entry here as well as in the picture names in `count`.
 */
const list = {
  1: `${houses}/anewhouse/anewhouse`,
  2: `${houses}/secondhandhouse/secondhandhouse`,
  3: `${houses}/rentahouse/rentahouse`,
}

/**
 * Each entry holds a label, a page path and an icon name, in that order.
 */
export const menus: Menus = {
  20: [
    ['房产首页', `${houses}/houseproperty`, 'house'],
    ['小区', `${houses}/residentiallist/residentiallist`, 'class'],
    ['资讯', news, 'news'],
    ['我的', `${houses}/personalcenter/personalcenter`, 'mine'],
  ],
  21: [
    ['房产首页', `${houses}/houseproperty`, 'house'],
    ['新房', list[1], 'home'],
    ['二手房', list[2], 'class'],
    ['租房', list[3], 'order'],
  ],
}

/** Returns a card with the number of homes on offer. A tap opens their list. */
const count = (context: ActionContext, kind: ListingKind, text: string) => ({
  count: countHomes(context, kind),
  text,
  imgurl: `/pictures/homes/${{ 1: 'tower', 2: 'court', 3: 'balcony' }[kind]}-${kind}.png`,
  linkurl: list[kind],
})

/**
 * Each `request_link` names an action of the `house` group in the search code, so renaming
 * `newHouseList`, `oldHouseList` or `rentingList` there means changing it here too. Being a
 * function, it gives each page its own object.
 */
const tabs = (): Section => ({
  id: 'options2',
  params: {},
  style: { background: '#f7f7f7', selectBg: '#cc3522', defaultBg: '#5a6068' },
  data: toKeyedRecord([
    { name: '新房', request_link: 'p=house&do=newHouseList', status: '1', orders: '' },
    { name: '二手房', request_link: 'p=house&do=oldHouseList', status: '1', orders: '' },
    { name: '租房', request_link: 'p=house&do=rentingList', status: '1', orders: '' },
  ]),
})

export const pages: Pages = {
  20: {
    title: '安个家',
    // Built from the context on every call, so the counts match the selected city and the homes
    // then on offer.
    sections: (context) => [
      bannerSection(
        sceneSlide('harbour', list[1]),
        sceneSlide('lake', `${houses}/residentialdetails/residentialdetails?id=20001`),
      ),
      { id: 'search2', params: { placeholder: '小区、路名，或你想住的地方' } },
      menuSection(
        menuButtons([
          ['新房', 'office-building', list[1]],
          ['二手房', 'house', list[2]],
          ['租房', 'key', list[3]],
          ['地图找房', 'world-map', `${houses}/mapsearchroom/mapsearchroom`],
          ['找小区', 'houses', `${houses}/residentiallist/residentiallist`],
          ['置业顾问', 'necktie', `${houses}/adviserhouse/adviserhouse`],
          ['楼盘动态', 'newspaper', `${news}&cate_two=51`],
          ['房产资讯', 'open-book', news],
          ['中介门店', 'handshake', 'pages/mainPages/store/index?sid=20001'],
          ['我要出租', 'clipboard', `${houses}/releaserental/releaserental`],
          ['精选', 'sparkles', 'pages/mainPages/index/diypage?type=21'],
          ['我的', 'bust-in-silhouette', `${houses}/personalcenter/personalcenter`],
        ]),
        { pagenum: '8', rownum: '4' },
      ),
      {
        id: 'menu2',
        data: toKeyedRecord([
          count(context, 1, '在售新盘'),
          count(context, 2, '二手房源'),
          count(context, 3, '待租房源'),
        ]),
      },
      tabs(),
    ],
  },
  21: {
    title: '精选好房',
    sections: () => [titleSection('这周新上的', '看房前先打个电话'), tabs()],
  },
}
