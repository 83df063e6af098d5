/*
 * Builds the laid-out pages of the app as lists of sections, each with an id that picks its look
 * and optional params, style and data. Small builders such as `banner`, `title` and `goods` make
 * the sections, and the page functions put them in order. The front page goes out in two steps:
 * `newHomePage` sends only item keys, and `getItemParams` rebuilds the page and picks one section
 * by its position. The other pages are sent whole by `HomePage`, chosen by the `type` in the link.
 */
import type { Ask, City, Module } from './city.ts'
import { goodsCard } from './goodsCards.ts'
import { festivalNear } from './world/calendar.ts'
import { type GoodsKind, goodsKinds } from './world/goods.ts'
import { placeOf } from './world/places.ts'

/** The pages that the city's operators have laid out, section by section. */
interface Section {
  /**
   * The same id may occur twice on a page, as `pictures` does, because `keyed` gives each section
   * its own key.
   */
  id: string
  params?: object
  style?: object
  data?: object
}

/** Sections come keyed, and so do their items. */
const keyed = <T>(items: T[]) => Object.fromEntries(items.map((item, at) => [`C${1001 + at}`, item]))

/**
 * The number must be a key of `typedPages`, or `HomePage` falls back to page 1.
 */
const type = (page: number) => `pages/mainPages/index/diypage?type=${page}`

const areas: [text: string, art: string, link: string][] = [
  ['美食外卖', 'steaming-bowl', type(1)],
  ['周边好店', 'convenience-store', type(2)],
  ['酒店民宿', 'bed', 'pagesA/hotelhomepage/hotelhomepage'],
  ['房屋租售', 'house-with-garden', 'pages/subPages2/houseproperty/houseproperty'],
  ['招聘求职', 'briefcase', 'pages/subPages2/hirePlatform/recruitmentList/recruitmentList'],
  ['家政维修', 'broom', type(18)],
  ['同城信息', 'newspaper', 'pages/mainPages/pocketIInformant/pocketIInformant'],
  ['顺风车', 'automobile', 'pages/subPages2/hitchRide/index/index'],
  ['相亲交友', 'two-hearts', type(16)],
  ['名片广场', 'card-index', type(13)],
  ['电话本', 'telephone', 'pages/subPages2/phoneBook/phoneBook'],
  ['签到有礼', 'wrapped-gift', 'pages/subPages/signdesk/index/index'],
  ['积分商城', 'coin', 'pages/subPages/integral/integralShop/integralShop'],
  ['砍价', 'kitchen-knife', 'pages/subPages/bargin/barginlist/barginlist'],
]

/**
 * Takes the areas from `from` up to but not including `to`. The keys are given after slicing, so
 * they start at C1001 whatever `from` is.
 */
const icons = (from = 0, to = areas.length) =>
  keyed(areas.slice(from, to).map(([text, art, linkurl]) => ({ text, imgurl: `/pictures/logos/${art}.png`, linkurl })))

/**
 * `more` is spread last, so a caller can replace a default: `menu2` passes `rownum: '3'` in place
 * of '5'.
 */
const menu = (id: 'menu' | 'menu2', more: object = {}): Section => ({
  id,
  style: { background: '#fff', rownum: '5', pagenum: '10', showtype: '1', showdot: '1', navstyle: 'radius', ...more },
  data: icons(),
})

/**
 * Without a season the address has no query: `scene('lake')` gives /pictures/scenes/lake.png and
 * an empty link.
 */
const scene = (name: string, link = '', season = '') => ({
  imgurl: `/pictures/scenes/${name}.png${season && `?season=${season}`}`,
  linkurl: link,
})

const banner = (slides: object[]): Section => ({
  id: 'banner',
  params: { img_width: 750, img_height: 340 },
  style: { side_margin: '1', bottom: 8, dotstyle: 'round', dotalign: 'center' },
  data: keyed(slides),
})

/**
 * `butname` is derived from the link, so a title without a link gets no button text either.
 */
const title = (mainText: string, viceText: string, link = ''): Section => ({
  id: 'title2',
  params: { mainText, viceText, link, butname: link && '更多' },
  style: { bgColor: '#fff', mainColor: '#1f2329', viceColor: '#8a9099', mainAlign: 'left', marginBottom: 0 },
})

function goods({ city, fields }: Ask, id: string, kind: GoodsKind, count = 4, more: object = {}): Section {
  // Takes the first goods of the kind in stock order, without sorting them or looking at how many
  // are left. With fewer than `count` the section is shorter, and with none its data is empty.
  const cards = city.stock.filter((one) => one.kind === kind).slice(0, count)
  return {
    id,
    params: { marker_set: '1', ...more },
    style: { bgColor: '#f7f7f7', padding: 10, margin: 4, marginBottom: 8, marker_bg: '#dc4632', marker_color: '#fff' },
    data: keyed(cards.map((one) => goodsCard(city, one, placeOf(fields)))),
  }
}

/**
 * Counts from 0 and leaves out `to`: the front page takes articles 0 to 2, and the page of all
 * sections takes 3 to 5.
 */
const headlines = (city: City, from = 0, to = 3) =>
  city.articles.slice(from, to).map(({ id, title }) => ({ id, title }))

/**
 * Callers copy this section under another id, such as `notice2`, to show the same notices in a
 * different look.
 */
const news = (city: City): Section => ({
  id: 'notice',
  style: { marginbottom: 4 },
  data: keyed(
    city.notices.map(({ id, title }) => ({ title, link: `pages/mainPages/noticeDetail/noticeDetail?id=${id}` })),
  ),
})

/** The front page of the city. */
function homePage(ask: Ask): Section[] {
  // `getItemParams` finds sections by position in a fresh copy of this list. The number and order
  // of entries must therefore not depend on the request or the time: a section that came and went
  // between two requests would shift those after it. The festival changes only a text.
  const { city } = ask
  const festival = festivalNear(city.now())
  return [
    banner([
      scene('lake', 'pages/mainPages/headline/headlineDetail?headline_id=1'),
      scene('harbour', 'pages/mainPages/store/list'),
      scene('tea', type(2)),
    ]),
    menu('menu', { leftRight: 4, marginbottom: 8 }),
    news(city),
    { id: 'search2', style: { marginBottom: 0 } },
    title('限时抢购', festival ? `${festival.name}将至，提前备好` : '今天的好价，卖完就没有', type(2)),
    goods(ask, 'rush_goods', 'rush', 4),
    { id: 'headline', style: { bgColor: '#fff', marginBottom: 8 }, data: keyed(headlines(city)) },
    title('一起团', '邻居们正在拼的', type(1)),
    goods(ask, 'groupon_goods2', 'groupon', 6),
    title('免费领券', '到店就能用'),
    goods(ask, 'coupon_goods', 'coupon', 4),
    {
      id: 'picturew3',
      style: { marginTopBottom: 4, marginLeftRight: 4, bgColor: '#f7f7f7', marginBottom: 4 },
      data: keyed([scene('street', type(2)), scene('market', type(1))]),
    },
  ]
}

/** Every kind of section that the app draws, one after another, to look at. */
function everySection(ask: Ask): Section[] {
  const { city } = ask
  // There are six names to draw from, so a `count` above 6 still gives six pictures.
  const pictures = (count: number) =>
    keyed(['lake', 'harbour', 'street', 'tea', 'market', 'lake'].slice(0, count).map((name) => scene(name, type(1))))
  const spaced = { marginTopBottom: 4, marginLeftRight: 4, marginBottom: 8, bgColor: '#fff' }
  // Maps each section id to the number of pictures it is filled with.
  const windows = { picturew: 4, picturew2: 2, picturew3: 2, picturew4: 3, picturew5: 4, picturew6: 3 }
  // The third title is empty and every other text is null, so the page also shows captions with
  // parts left out.
  const captions = ['lake', 'harbour', 'street', 'tea', 'market'].map((name, at) => ({
    ...scene(name),
    title: ['澜湖', '老港', '', '竹溪', '花市'][at],
    text: at % 2 ? '骑车二十分钟' : null,
  }))
  const group = {
    background: '#fff',
    paddingtop: 4,
    paddingleft: 4,
    titlecolor: '#fff',
    titlealign: 'center',
    textcolor: '#8a9099',
  }
  // Positions and sizes are in grid cells. The four cubes below cover 4 + 2 + 1 + 1 = 8 cells,
  // which fills the grid of width 4 and height 2 without overlap.
  const cube = (left: number, top: number, width: number, height: number, name: string) => {
    // Cubes carry their link as `url`, where other pictures use `linkurl`.
    const { imgurl, linkurl: url } = scene(name, type(1))
    return { left, top, width, height, imgurl, url }
  }
  // Goes from the part of a section id before the underscore to the kind of goods:
  // `fightgroup_goods2` gives `fightgroup` and so `tvfightgroup`. The cast below hides a missing
  // prefix from the type check, and such a section would then come out without goods.
  const kindOf = {
    rush: 'rush',
    groupon: 'groupon',
    coupon: 'coupon',
    bargain: 'bargain',
    fightgroup: 'tvfightgroup',
  } as const
  const cards = [
    ...['rush_goods', 'rush_goods2', 'rush_goods3', 'groupon_goods', 'groupon_goods2', 'groupon_goods3'],
    ...[
      'coupon_goods',
      'coupon_goods2',
      'coupon_goods3',
      'coupon_goods4',
      'bargain_goods',
      'bargain_goods2',
      'bargain_goods3',
    ],
    ...['fightgroup_goods', 'fightgroup_goods2', 'fightgroup_goods4'],
  ].map((id) =>
    goods(ask, id, kindOf[id.split('_')[0] as keyof typeof kindOf], 4, {
      sort_icon: '1',
      buy_user: '1',
      goodsLabel: '甄选',
    }),
  )
  // `menu2` replaces the icons from `menu` with nine coloured ones. They are unwrapped and keyed
  // again, and the colours repeat after three, so the fourth is red like the first. The cast on
  // `magic_cube` is there because `height` isn't part of `Section`. The rich text needs at least
  // one article in the city.
  return [
    banner([scene('lake'), scene('harbour'), scene('street')]),
    menu('menu', { dotalign: 'right', dotstyle: 'rectangle' }),
    {
      ...menu('menu2', { rownum: '3', pagenum: '6' }),
      data: keyed(
        Object.values(icons(0, 9)).map((one, at) => ({
          ...one,
          color: '#fff',
          bgColor: ['#dc4632', '#3d7edb', '#1f9d61'][at % 3],
        })),
      ),
    },
    news(city),
    { ...news(city), id: 'notice2' },
    { ...news(city), id: 'notice3', params: { title: '头条' } },
    { id: 'title', params: { link: type(1), butname: '看看' }, style: { background: '#fff', paddingBottom: 8 } },
    title('两行标题', '第二行说明', type(1)),
    { id: 'search', style: { marginBottom: 8 } },
    { id: 'search3', style: { background: '#fdeeeb', marginBottom: 8 } },
    {
      id: 'search33',
      params: { textcontent: '找一位邻居', search_type: '3' },
      style: { background: '#3d7edb', titlecolor: '#fff', iconcolor: '#fff', marginBottom: 8 },
    },
    { id: 'headline', style: { bgColor: '#fff', marginBottom: 8 }, data: keyed(headlines(city, 3, 6)) },
    {
      id: 'community',
      params: {
        imgUrl: '/pictures/logos/busts-in-silhouette.png',
        name: '青澜吃货群',
        introduce: '五百位邻居，每天说一家店',
        title: '加入',
        community_id: '吃货',
        phone: city.platformInfor.phone,
      },
      style: { bgColor: '#fff', buttonColor: '#fff', buttonbg: '#1f9d61', marginBottom: 8 },
    },
    {
      id: 'magic_cube',
      height: 2,
      style: { width: 4, padding: 2, bgColor: '#fff' },
      data: keyed([
        cube(0, 0, 2, 2, 'lake'),
        cube(2, 0, 2, 1, 'harbour'),
        cube(2, 1, 1, 1, 'tea'),
        cube(3, 1, 1, 1, 'market'),
      ]),
    } as Section,
    ...Object.entries(windows).map(([id, count]) => ({ id, style: spaced, data: pictures(count) })),
    { id: 'pictures', params: { showtype: '0', rownum: 2 }, style: group, data: keyed(captions) },
    { id: 'pictures', params: { showtype: '1', rownum: 3 }, style: group, data: keyed(captions) },
    { id: 'picture', data: pictures(1) },
    { id: 'richtext', params: { content: city.articles[0].content }, style: { padding: 12, background: '#fff' } },
    {
      id: 'line',
      style: { padding: 8, leftpadding: 16, background: '#fff', linestyle: 'dashed', bordercolor: '#ccc' },
    },
    { id: 'blank', style: { height: 12, background: '#eef1f3' } },
    ...cards,
  ]
}

/**
 * The sections are functions, so goods and news are read anew for each request. Keys are the
 * `type` values in links, and `all` shows every kind of section.
 */
const typedPages: Record<string, { title: string; sections: (ask: Ask) => Section[] }> = {
  1: {
    title: '吃在青澜',
    sections: (ask) => [
      banner([scene('market'), scene('harbour')]),
      title('今天拼什么', '人越多越便宜'),
      goods(ask, 'fightgroup_goods', 'tvfightgroup', 6),
      title('团购套餐', '到店出示券码'),
      goods(ask, 'groupon_goods', 'groupon', 8),
    ],
  },
  2: {
    title: '周边好店',
    sections: (ask) => [
      banner([scene('street'), scene('tea')]),
      title('正在抢购', '好价只有几个钟头'),
      goods(ask, 'rush_goods2', 'rush', 8),
      title('砍价', '找邻居帮一把'),
      goods(ask, 'bargain_goods', 'bargain', 6),
    ],
  },
  13: { title: '名片广场', sections: () => [banner([scene('harbour')])] },
  16: { title: '相亲交友', sections: () => [banner([scene('lake')]), title('在湖边认识一个人', '资料都由红娘看过')] },
  18: { title: '家政维修', sections: (ask) => [banner([scene('street')]), goods(ask, 'rush_goods', 'rush', 6)] },
  all: { title: '全部栏目', sections: everySection },
}

/**
 * `more` comes last, so it could also replace the title or background.
 */
const settings = (title: string, more: object = {}) => ({ title, background: '#f7f7f7', music: '', ...more })

export default {
  newHomePage(ask) {
    const copyurl = [
      { text: '关于我们', url: 'pages/mainPages/agreement/agreement?agremType=user' },
      { text: '联系客服', url: 'pages/subPages/customer/customer' },
    ]
    const page = settings(ask.city.platformInfor.name, {
      copytext: ['青澜生活 · 一座城，一个应用'],
      copyurl,
      redpackflag: 0,
    })
    // Each key holds the position of its section, such as `home-3` for the fourth. `getItemParams`
    // reads the number after the hyphen, so both must keep this form.
    return { adv: ask.city.advert ?? '', page, menu: '', item: homePage(ask).map((_, at) => `home-${at}`) }
  },

  // A missing key or a position past the end gives undefined, not an error.
  getItemParams: (ask) => homePage(ask)[Number(ask.fields.item_key?.split('-')[1])],

  HomePage(ask) {
    // A missing or unknown type shows page 1.
    const { title, sections } = typedPages[ask.fields.type] ?? typedPages[1]
    return { adv: '', page: settings(title), menu: '', item: keyed(sections(ask)) }
  },

  getRecommendGoods({ city, fields }) {
    // If no goods have this id, `kind` is undefined and only the `type` field decides what counts
    // as alike.
    const kind = city.stock.find((one) => String(one.id) === fields.id)?.kind
    // The filter also makes a new array, so the sort below leaves the order of the city's stock as
    // it is.
    const others = city.stock.filter(
      (one) => String(one.id) !== fields.id && one.stock > 0 && one.kind !== 'citydelivery',
    )
    // Being alike outweighs popularity: goods of the same kind with 2 likes come before others
    // with 90, and likes decide only among equals.
    const like = (one: (typeof others)[number]) =>
      one.kind === kind || String(goodsKinds[one.kind]) === fields.type ? 1 : 0
    return others
      .sort((a, b) => like(b) - like(a) || b.likes - a.likes)
      .slice(0, 6)
      .map((one) => goodsCard(city, one))
  },
} satisfies Module
