/*
 * Builds a sample page that shows the sections in their various styles, and a second page with the
 * same sections left empty. allSections makes the full list, partly with the builders and partly
 * from literals. createEverySection passes each section through withUnevenNames, while
 * createEmptySections keeps just the ids. A section added to allSections therefore appears on both
 * pages.
 */
import type { ActionContext } from '../city/actions.ts'
import type { Section } from '../city/area.ts'
import type { Member } from '../city/members.ts'
import { storeCategories } from '../city/stores.ts'
import { people } from '../dating/data.ts'
import { toPersonListItem } from '../dating/personListItem.ts'
import { homeServicesSection } from '../homemaking/listing.ts'
import { articles } from '../info/articles.ts'
import {
  cardDiscountsSection,
  companiesSection,
  giftPacksSection,
  jobsSection,
  listTabsSection,
  pointsGoodsSection,
  postsSection,
  resumesSection,
  sortTabsSection,
  storesSection,
  storeTabsSection,
} from './content.ts'
import { areaButtons } from './designedPages.ts'
import {
  bannerSection,
  communitySection,
  createGridCell,
  goodsSection,
  headlinesSection,
  menuSection,
  noticesSection,
  operatorPageUrl,
  picturesSection,
  sceneSlide,
  searchSection,
  titleSection,
  toKeyedRecord,
} from './sections.ts'

/** Every kind of section that the app can draw. */
function allSections(context: ActionContext): Section[] {
  const { city } = context
  const scenes = ['lake', 'harbour', 'street', 'tea', 'market', 'lake']
  // Takes the first scenes as slides. There are six names, so a count above 6 would give fewer
  // slides than asked for.
  const views = (count: number) =>
    toKeyedRecord(scenes.slice(0, count).map((name) => sceneSlide(name, operatorPageUrl(1))))
  const spaced = { marginTopBottom: 4, marginLeftRight: 4, marginBottom: 8, bgColor: '#fff' }
  // Pairs a section id with its number of pictures. Object.entries turns each pair into one
  // section, so picturew3 becomes a section with two slides.
  const windows = { picturew: 4, picturew2: 2, picturew3: 2, picturew4: 3, picturew5: 4, picturew6: 3 }
  // The values are uneven: the third title is empty, and the text is null at positions 0, 2 and 4.
  // The sections that use these captions thus have to cope with gaps.
  const captions = scenes.slice(0, 5).map((name, at) => ({
    ...sceneSlide(name),
    title: ['澜湖', '老港', '', '竹溪', '花市'][at],
    text: at % 2 ? '骑车二十分钟' : null,
  }))
  // The numbers are grid cells, not pixels. In magic_cube below, four views fill a grid 4 wide and
  // 2 high without overlap: one of 2 by 2 on the left, one of 2 by 1 at the top right and two
  // single cells under it.
  const view = (left: number, top: number, width: number, height: number, name: string) =>
    createGridCell(left, top, width, height, sceneSlide(name).imgurl, operatorPageUrl(1))
  // The key begins the section id; the values are the kind of goods and how many of the suffixes
  // '', '2', '3' and '4' to use. So fightgroup with 2 gives fightgroup_goods and
  // fightgroup_goods2, and its style 4 needs a line of its own. Without as const the kinds would
  // widen to string, which goodsSection does not accept.
  const kinds = {
    rush: ['rush', 3],
    groupon: ['groupon', 3],
    coupon: ['coupon', 4],
    bargain: ['bargain', 3],
    fightgroup: ['tvfightgroup', 2],
  } as const
  // goodsSection merges these fields into params, next to marker_set.
  const marked = { sort_icon: '1', buy_user: '1', goodsLabel: '甄选' }
  // Used in turn by at % 3, so the fourth button has the first colour again.
  const colours = ['#cc3522', '#2f6fc0', '#197e4d']
  return [
    bannerSection(sceneSlide('lake'), sceneSlide('harbour'), sceneSlide('street')),
    menuSection(areaButtons, { dotalign: 'right', dotstyle: 'rectangle' }),
    menuSection(
      toKeyedRecord(Object.values(areaButtons).map((one, at) => ({ ...one, color: '#fff', bgColor: colours[at % 3] }))),
      { rownum: '3', pagenum: '6' },
      'menu2',
    ),
    noticesSection(city),
    noticesSection(city, 'notice2'),
    noticesSection(city, 'notice3', { title: '头条' }),
    {
      id: 'title',
      params: { link: operatorPageUrl(1), butname: '看看' },
      style: { background: '#fff', paddingBottom: 8 },
    },
    titleSection('两行标题', '第二行说明', operatorPageUrl(1)),
    { id: 'search', style: { marginBottom: 8 } },
    { id: 'search3', style: { background: '#fdeeeb', marginBottom: 8 } },
    searchSection('找一位邻居', 3, '#2f6fc0'),
    headlinesSection(city, 3, 6),
    communitySection(city, 'busts-in-silhouette', '青澜吃货群', '五百位邻居，每天说一家店', '吃货'),
    {
      id: 'magic_cube',
      height: 2,
      style: { width: 4, padding: 2, bgColor: '#fff' },
      data: toKeyedRecord([
        view(0, 0, 2, 2, 'lake'),
        view(2, 0, 2, 1, 'harbour'),
        view(2, 1, 1, 1, 'tea'),
        view(3, 1, 1, 1, 'market'),
      ]),
    },
    ...Object.entries(windows).map(([id, count]) => ({ id, style: spaced, data: views(count) })),
    picturesSection(captions, 2),
    picturesSection(captions, 3, true),
    { id: 'picture', data: views(1) },
    { id: 'richtext', params: { content: articles(city)[0].content }, style: { padding: 12, background: '#fff' } },
    {
      id: 'line',
      style: { padding: 8, leftpadding: 16, background: '#fff', linestyle: 'dashed', bordercolor: '#ccc' },
    },
    { id: 'blank', style: { height: 12, background: '#eef1f3' } },
    ...Object.entries(kinds).flatMap(([id, [kind, styles]]) =>
      ['', '2', '3', '4']
        .slice(0, styles)
        .map((style) => goodsSection(context, `${id}_goods${style}`, kind, 4, '', marked)),
    ),
    goodsSection(context, 'fightgroup_goods4', 'tvfightgroup', 4, '', marked),
    ...['rush_goods4', 'public_goods'].map((id) => goodsSection(context, id, 'rush', 6)),
    { ...goodsSection(context, 'public_goods2', 'groupon'), params: { title: '今日精选', sub_title: '看一眼就走' } },
    ...['', '2', '3', '4'].map((style) => ({
      ...goodsSection(context, `citydelivery_goods${style}`, 'citydelivery', 6),
      params: { title: '送到家门口', show_more: '1' },
      style: { bgColor: '#fff', top_image: '/pictures/scenes/market.png', marginBottom: 8 },
    })),
    ...['', '2', '3', '4'].map((style) => pointsGoodsSection(context, `integral_goods${style}`)),
    { ...goodsSection(context, 'activity_goods', 'activity', 3) },
    giftPacksSection(context),
    cardDiscountsSection(context),
    ...['', '2', '3', '4', '6'].map((style) => storesSection(context, `shop${style}`)),
    storesSection(context, 'shop5', 7, '', {
      top_image: '/pictures/scenes/street.png',
      title: '街坊都去',
      titleColor: '#1f2329',
      link: 'pages/mainPages/store/list',
      bgColor: '#fff',
    }),
    {
      id: 'area_select',
      params: { avatar: '/pictures/icons/logo.png', nickname: '青澜生活' },
      style: { showtype: '0' },
    },
    {
      id: 'banner2',
      params: { title: '城里的话', text: '一周三句', img_width: 375, img_height: 110 },
      data: captions.map((one) => ({ title: one.title, text: one.text })),
    },
    ...['', '2'].map((style) => ({
      id: `suprapalmar_statistics${style}`,
      style: { bgColor: '#fff', fontSizColor: '#cc3522' },
      data: { look: 52_310, total: 87, share: 1_204 },
    })),
    ...['', '2', '3'].map((style) => postsSection(context, `Suprapalmar_posts${style}`, 3)),
    { id: 'dating_statistics', params: { user: figure('会员', 1_204), pv: figure('浏览', 98_231) } },
    {
      id: 'dating_user',
      style: { bgColor: '#fff' },
      data: people(context.city)
        .slice(1, 5)
        .map((one) => toPersonListItem(context.city, one)),
    },
    {
      id: 'recruit_statistics',
      params: toKeyedRecord(['职位', '企业', '简历', '今日'].map((name) => figure(name, 128))),
    },
    homeServicesSection(context),
    homeServicesSection(context, 'house_keep2'),
    { id: 'shop222222222' },
    ...['', '2'].map((style) => companiesSection(context, `recruit_enterprise${style}`)),
    jobsSection(context),
    resumesSection(context),
    {
      id: 'user_info',
      params: { title: '余额', button_title: '去使用', link: 'https://partner.example/?from=app' },
      data: context.member ? memberShown(context.member) : [],
    },
    storeTabsSection(),
    sortTabsSection('groupon', '推荐 销量 价格 距离', storeCategories),
    listTabsSection(
      ['好店', 'store', 'store'],
      ['抢购', 'rush', 'rush'],
      ['邻居', 'pocket', 'pocket'],
      ['招聘', 'recruit', 'recruit'],
      ['相亲', 'dating', 'dating'],
    ),
  ]
}

/**
 * allSections refers to this constant and to figure although both are declared after it. That
 * works because its body runs when a page is built, after the module has loaded. Here balance is
 * renamed to credit2.
 */
const memberShown = ({ avatar, nickname, mobile, balance }: Member) => ({ avatar, nickname, mobile, credit2: balance })

const figure = (title: string, statistics: number) => ({
  title,
  statistics,
  backgroundColor: '#fff',
  numberColor: '#cc3522',
  titleColor: '#5a6068',
})

/**
 * Besides its length, the name holds a bold tag, so a section that interprets markup looks
 * different from one that prints it.
 */
const long = '名字很长很长的一家老店，从清早一直开到深夜，连招牌也要写成两行才放得下<b>！</b>'

/** Gives the second item of a section a long name and the third an empty one, to check the layout. */
function withUnevenNames(section: Section): Section {
  // A section without data has no items here and is returned unchanged. Object.entries accepts
  // both records and arrays, and data can be either.
  const items = Object.entries(section.data ?? {})
  // Names are replaced inside the items, so the items must be objects. The three plain numbers in
  // suprapalmar_statistics fail this test and stay as they are.
  const records = items.every(([, item]) => typeof item === 'object')
  if (items.length < 3 || !records || section.id.startsWith('options')) return section
  const renamed = items.map(([key, item], at) => {
    // The pattern matches whole field names: title is replaced, but titleColor is not. Fields that
    // an item lacks are not added, so a slide with just imgurl and linkurl keeps its content.
    const names = Object.keys(item).filter((field) =>
      /^(text|title|name|storename|goods_name|nickname|content)$/.test(field),
    )
    // Positions 0, 1 and 2 give undefined, the long name and the empty one. From position 3 on,
    // the index is past the end and gives undefined again.
    const name = [undefined, long, ''][at]
    // The comparison with undefined matters, since a plain truth test would skip the empty name
    // too. The item is copied and not changed in place: the buttons of areaButtons also belong to
    // the front page, which would otherwise show the long name.
    return [key, name === undefined ? item : { ...item, ...Object.fromEntries(names.map((field) => [field, name])) }]
  })
  // The result is a record even where data was an array. The list in banner2, for example, leaves
  // here with the keys 0, 1, 2, 3 and 4.
  return { ...section, data: Object.fromEntries(renamed) }
}

/**
 * Just the items change; the ids and the order of the sections stay as allSections gave them.
 */
export const createEverySection = (context: ActionContext) => allSections(context).map(withUnevenNames)
/** Sections without content, as before an operator fills them. */
export const createEmptySections = (context: ActionContext): Section[] =>
  allSections(context).map(({ id }) => ({ id, data: [] }))
