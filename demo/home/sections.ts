/*
 * Provides the builders that turn texts and city data into sections, which are plain objects with
 * an id and, as needed, params, style and data. Lists of items go through toKeyedRecord, so their
 * keys follow the order of the list. The builders keep no state of their own. Those that show
 * goods or nearby stores also read the request's fields, to find the user's place.
 */
import type { ActionContext } from '../city/actions.ts'
import type { Section } from '../city/area.ts'
import type { City } from '../city/city.ts'
import { type Goods, type GoodsKind, getMinPrice } from '../city/goods.ts'
import { cityCentre, distance, formatDistance, parsePlace } from '../city/places.ts'
import { isOpen } from '../city/stores.ts'
import { toGoodsCard } from '../goods/goodsCards.ts'
import { articles } from '../info/articles.ts'

/** Converts a list to a record: the server sends sections and their items as records. */
export const toKeyedRecord = <T>(items: T[]) => Object.fromEntries(items.map((item, at) => [`C${1001 + at}`, item]))

/**
 * HomePage receives this type and looks the page up by it, so it can be a number such as 18 or a
 * word such as scanned.
 */
export const operatorPageUrl = (type: number | string) => `pages/mainPages/index/diypage?type=${type}`
export const goodsListUrl = (kind: number) => `pages/subPages2/coursegoods/localindex/localindex?type=${kind}`
const store = (id: number) => `pages/mainPages/store/index?sid=${id}`

const grey = '#f7f7f7'

/**
 * The fourth entry of a row is optional. With it the button gets white text as well; without it
 * neither colour field is added.
 */
export const menuButtons = (rows: [text: string, art: string, linkurl: string, bgColor?: string][]) =>
  toKeyedRecord(
    rows.map(([text, art, linkurl, bgColor]) => ({
      text,
      imgurl: `/pictures/logos/${art}.png`,
      linkurl,
      ...(bgColor && { bgColor, color: '#fff' }),
    })),
  )

/**
 * The caller's style is spread last and wins over the defaults. For menu2, allSections passes
 * rownum 3 and pagenum 6 and keeps the other values.
 */
export const menuSection = (data: object, style: object = {}, id = 'menu'): Section => ({
  id,
  style: {
    background: '#fff',
    rownum: '5',
    pagenum: '10',
    showtype: '1',
    showdot: '1',
    navstyle: 'radius',
    leftRight: 4,
    marginbottom: 4,
    ...style,
  },
  data,
})

export const sceneSlide = (name: string, linkurl = '') => ({ imgurl: `/pictures/scenes/${name}.png`, linkurl })

export const bannerSection = (...slides: object[]): Section => ({
  id: 'banner',
  params: { img_width: 750, img_height: 340 },
  style: { side_margin: '1', bottom: 6, dotstyle: 'round', dotalign: 'center' },
  data: toKeyedRecord(slides),
})

/** A coloured bar that opens a search. `search_type` selects what it searches. */
export const searchSection = (textcontent: string, search_type: number, background = '#cc3522'): Section => ({
  id: 'search33',
  params: { textcontent, search_type },
  style: { background, titlecolor: '#fff', iconcolor: '#fff', marginBottom: 4 },
})

export const titleSection = (mainText: string, viceText: string, link = ''): Section => ({
  id: 'title2',
  params: { mainText, viceText, link },
  style: { bgColor: grey, mainColor: '#1f2329', viceColor: '#5a6068', mainAlign: 'left' },
})

/** Goods of a kind. `classes` filters by the first digits of the store's category: 1 is food. */
export function goodsSection(
  context: ActionContext,
  id: string,
  kind: GoodsKind,
  count = 4,
  classes = '',
  more: object = {},
) {
  const { city, fields } = context
  // Show food from open kitchens first.
  const waits = (one: Goods) => Number(kind === 'citydelivery' && !isOpen(city.store(one.store), city.now()))
  // With classes '1', stores of category 1 or 12 pass; without classes all do. waits is 1 for a
  // closed kitchen and 0 otherwise, and the sort is stable, so goods otherwise keep their order.
  // The cut to count must follow the sort, or an open kitchen late in the list could be lost. The
  // filter makes a new array, so the sort does not reorder goodsOnSale.
  const cards = city.goodsOnSale
    .filter((one) => one.kind === kind && String(city.store(one.store).cate).startsWith(classes))
    .sort((one, other) => waits(one) - waits(other))
    .slice(0, count)
  // True for rush_goods2 or citydelivery_goods2, but not for rush_goods or rush_goods4.
  const inGrid = /_goods2$/.test(id)
  return {
    id,
    params: { marker_set: '1', ...more },
    style: {
      bgColor: grey,
      padding: inGrid ? 0 : 8,
      margin: 12,
      marginBottom: 4,
      marker_bg: '#cc3522',
      marker_color: '#fff',
    },
    data: toKeyedRecord(
      cards.map((one) => ({
        ...toGoodsCard(context, one, parsePlace(fields)),
        // This style shows the price without a group as `oldprice`.
        ...(id === 'fightgroup_goods2' && { oldprice: getMinPrice(one, true) }),
      })),
    ),
  }
}

/** Pictures with a title on them and a line of text below, in a grid or in one row. */
export const picturesSection = (items: object[], rownum: number, inRow = false): Section => ({
  id: 'pictures',
  params: { showtype: inRow ? '1' : '0', rownum },
  style: {
    background: grey,
    paddingtop: 3,
    paddingleft: 6,
    titlecolor: '#fff',
    titlealign: 'center',
    textcolor: '#5a6068',
  },
  data: toKeyedRecord(items),
})

/** Returns the stores near the user, or near the middle of the city. */
export function getNearbyStorePictures({ city, fields }: ActionContext, classes = '', count = 8) {
  // The same place serves for the order and for the distance in the text, so the two agree even
  // when the city centre stands in.
  const here = parsePlace(fields) ?? cityCentre
  // Sorting works on the filtered copy and comes before the cut, so the nearest stores remain. A
  // store without tags shows just its distance, since filter(Boolean) drops the missing part
  // before the join.
  return city.stores
    .filter((one) => String(one.cate).startsWith(classes))
    .sort((a, b) => distance(here, a) - distance(here, b))
    .slice(0, count)
    .map((one) => ({
      imgurl: one.pictures[0],
      title: one.name,
      text: [formatDistance(here, one), one.tags[0]].filter(Boolean).join(' · '),
      linkurl: store(one.id),
    }))
}

/**
 * The range excludes its end: the defaults give the first three articles, and 3 and 6 give the
 * next three. Past the last article the section gets fewer items.
 */
export const headlinesSection = (city: City, from = 0, to = 3): Section => ({
  id: 'headline',
  style: { bgColor: '#fff', marginBottom: 4 },
  data: toKeyedRecord(
    articles(city)
      .slice(from, to)
      .map(({ id, title }) => ({ id, title })),
  ),
})

/**
 * Inside the map, id is that of the notice and hides the section's id.
 */
export const noticesSection = (city: City, id = 'notice', params = {}): Section => ({
  id,
  params,
  style: { marginbottom: 4 },
  data: toKeyedRecord(
    city.notices.map(({ id, title }) => ({ title, link: `pages/mainPages/noticeDetail/noticeDetail?id=${id}` })),
  ),
})

export const createGridCell = (
  left: number,
  top: number,
  width: number,
  height: number,
  imgurl: string,
  url: string,
) => ({
  left,
  top,
  width,
  height,
  imgurl,
  url,
})

/** Three pictures with offers. The first one is larger. */
export const offersSection = (...cards: [art: string, text: string, link: string][]): Section => {
  const cells = cards.map(([art, text, link], at) => {
    // The text is part of the address, so its bar and its Chinese characters have to be encoded.
    // Only the first card asks for the tall picture.
    const address = `/pictures/offers/${art}${at ? '' : '-tall'}.png?text=${encodeURIComponent(text)}`
    // The first card fills the left half, 2 by 2. The others are 2 wide and 1 high in the right
    // half, at row at - 1: the second card at 0, the third at 1. With a height of 2, a fourth card
    // would fall outside the grid.
    return at ? createGridCell(2, at - 1, 2, 1, address, link) : createGridCell(0, 0, 2, 2, address, link)
  })
  return { id: 'magic_cube', height: 2, style: { width: 4, padding: 6, bgColor: grey }, data: toKeyedRecord(cells) }
}

export const communitySection = (city: City, art: string, name: string, introduce: string, word: string): Section => ({
  id: 'community',
  params: {
    imgUrl: `/pictures/logos/${art}.png`,
    name,
    introduce,
    title: '加入',
    community_id: word,
    phone: city.platformInfor.phone,
  },
  style: { bgColor: '#fff', buttonColor: '#fff', buttonbg: '#1f9d61', marginBottom: 8 },
})
