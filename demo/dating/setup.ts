/*
 * Supplies the settings of the dating pages: filter tabs, the menu, the landing page and share
 * cards. Filters and menus are fixed data, while the page sections and share cards are functions
 * that take the city, so the people they show are looked up at each call. The number 16 ties
 * together the menu, the page and the menu's first link.
 */
import type { Filters, Menus, Pages, ShareCards } from '../city/area.ts'
import { createFilterTabs, numberOptions } from '../city/filters.ts'
import { getById } from '../city/records.ts'
import {
  bannerSection,
  menuButtons,
  menuSection,
  sceneSlide,
  searchSection,
  titleSection,
  toKeyedRecord,
} from '../home/sections.ts'
import { getNameAndAvatar, getPerson, matchmakers, people } from './data.ts'
import { toPersonListItem } from './personListItem.ts'

/**
 * The menu and the share card keys write this path out in full, so a moved page has to be changed
 * there as well.
 */
const dating = 'pages/subPages2/blindDate'

/**
 * The second entry of a tab is the key of its option list below, so both spellings have to agree,
 * as with `gneder`.
 */
export const filters: Filters = {
  9: {
    top: createFilterTabs(
      ['排序', 'sort'],
      ['性别', 'gneder'],
      ['区域', 'area_id'],
      ['资料', 'get_type'],
      ['婚姻', 'marriage'],
      ['学历', 'education_type'],
    ),
    sort: numberOptions('最新加入 离我最近 人气最高', 1),
    gneder: numberOptions('不限 男 女', 1),
    get_type: numberOptions('有视频 已认证', 1),
    marriage: numberOptions('未婚 离异 丧偶', 1),
    education_type: numberOptions('大专以下 大专 本科 硕士以上', 1),
  },
}

export const menus: Menus = {
  16: [
    ['首页', 'pages/mainPages/index/diypage?type=16', 'home'],
    ['推荐', 'pages/subPages2/blindDate/recommend', 'collect'],
    ['动态', 'pages/subPages2/blindDate/dynamics/index', 'find'],
    ['会员', 'pages/subPages2/blindDate/member/all', 'people'],
    ['我的', 'pages/subPages2/blindDate/personal', 'mine'],
  ],
}

export const pages: Pages = {
  16: {
    title: '相亲交友',
    music: '/music/lake.wav',
    // `slice(1, 7)` leaves out the first person and takes at most the six after it, so four people
    // give three list items.
    sections: ({ city }) => [
      bannerSection(sceneSlide('lake')),
      searchSection('在湖边认识一个人', 3, '#bf3a66'),
      menuSection(
        menuButtons([
          ['今日推荐', 'sparkling-heart', `${dating}/recommend`, '#bf3a66'],
          ['全部会员', 'busts-in-silhouette', `${dating}/member/all`, '#7b5a8c'],
          ['大家的动态', 'camera', `${dating}/dynamics/index`, '#2f6fc0'],
          ['红娘服务', 'love-letter', `${dating}/matchmakerService`, '#b8432c'],
          ['我的资料', 'memo', `${dating}/form/userInfo`, '#2f7d6d'],
          ['开通会员', 'crown', `${dating}/member/open`, '#8a5e0c'],
        ]),
        { rownum: '3', pagenum: '6' },
        'menu2',
      ),
      titleSection('也在找一个人', '资料都由红娘看过', `${dating}/member/all`),
      {
        id: 'dating_user',
        data: toKeyedRecord(
          people(city)
            .slice(1, 7)
            .map((person) => toPersonListItem(city, person)),
        ),
      },
    ],
  },
}

export const shareCards: ShareCards = {
  'pages/subPages2/blindDate/member/detail'(city, id) {
    const person = getPerson(city, id)
    return {
      title: getNameAndAvatar(city, person).nickname,
      desc: person.profile.introduce,
      img: person.profile.show_cover,
    }
  },
  /** The page that a matchmaker's poster opens. */
  'pages/mainPages/index/diypage'(city, id) {
    // The name and text come from the matchmaker's record, the picture from the member with the
    // same `mid`.
    const { mid, nickname, about } = getById(matchmakers(city), id, '没有找到这位红娘')
    return { title: `红娘${nickname}`, desc: about, img: city.member(mid).avatar }
  },
}
