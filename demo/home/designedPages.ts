import type { Ask } from '../city/actions.ts'
import { festivalNear } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { articles } from '../info/articles.ts'
import {
  all,
  banner,
  buttons,
  cell,
  community,
  goods,
  headlines,
  keyed,
  menu,
  neighboursSay,
  news,
  offers,
  page,
  pictures,
  type Section,
  scene,
  search,
  storesNear,
  title,
} from './sections.ts'

/** The pages that the city's operators have laid out, section by section. */

const areas = buttons([
  ['美食外卖', 'steaming-bowl', page(1)],
  ['周边好店', 'convenience-store', page(2)],
  ['酒店民宿', 'bed', 'pagesA/hotelhomepage/hotelhomepage'],
  ['房屋租售', 'house-with-garden', 'pages/subPages2/houseproperty/houseproperty'],
  ['招聘求职', 'briefcase', 'pages/subPages2/hirePlatform/recruitmentList/recruitmentList'],
  ['家政维修', 'broom', page(18)],
  ['同城信息', 'newspaper', 'pages/mainPages/pocketIInformant/pocketIInformant'],
  ['顺风车', 'automobile', 'pages/subPages2/hitchRide/index/index'],
  ['相亲交友', 'two-hearts', page(16)],
  ['名片广场', 'card-index', page(13)],
  ['电话本', 'telephone', 'pages/subPages2/phoneBook/phoneBook'],
  ['签到有礼', 'wrapped-gift', 'pages/subPages/signdesk/index/index'],
  ['积分商城', 'coin', 'pages/subPages/integral/integralShop/integralShop'],
  ['一起拼', 'shopping-bags', page(3)],
  ['砍价', 'kitchen-knife', page(5)],
  ['领券中心', 'ticket', page(4)],
  ['周末去玩', 'kite', page(6)],
  ['青澜头条', 'rolled-up-newspaper', 'pages/mainPages/headline/index'],
  ['吃什么', 'pot-of-food', 'pages/subPages2/storeClass/storeClass?id=1'],
  ['我要开店', 'key', 'pages/mainPages/Settled/Settled'],
])

/** How long the sale that ends next still lasts. */
function saleLeft({ stock, now }: City) {
  const ends = stock
    .filter((one) => one.kind === 'rush' && one.starts <= now() && one.ends > now())
    .map((one) => one.ends)
  const minutes = Math.floor((Math.min(...ends) - now()) / 60_000)
  return ends.length ? `本场还剩 ${Math.floor(minutes / 60)} 小时 ${minutes % 60} 分` : '下一场明早七点半开抢'
}

/** The front page of the city. */
export function frontPage(ask: Ask): Section[] {
  const { city } = ask
  const festival = festivalNear(city.now())
  return [
    banner(
      scene('lake', 'pages/mainPages/headline/headlineDetail?headline_id=1'),
      scene('harbour', page(6)),
      scene('tea', page(2)),
    ),
    menu(areas),
    news(city),
    offers(
      ['alarm-clock', '限时抢购|好价只有几个钟头', all(3)],
      ['shopping-bags', '一起拼|三五邻居一个好价', page(3)],
      ['admission-tickets', '领券中心|到店就能用', page(4)],
    ),
    title('限时抢购', saleLeft(city) + (festival ? `，${festival.name}将至` : ''), all(3)),
    goods(ask, 'rush_goods', 'rush'),
    headlines(city),
    title('附近好店', '走几步就到', 'pages/mainPages/store/list'),
    pictures(storesNear(ask), 3, true),
    { id: 'search2', style: { marginBottom: 0 } },
    title('一起拼', '三五个邻居，一个好价', page(3)),
    goods(ask, 'fightgroup_goods2', 'tvfightgroup'),
    title('邻居在说', '闲置、拼车、找猫、搭把手', 'pages/mainPages/pocketIInformant/pocketIInformant'),
    pictures(neighboursSay(city), 2),
    title('团购', '先买后约，不去就退', all(4)),
    goods(ask, 'groupon_goods2', 'groupon', 6),
    community(city, 'busts-in-silhouette', '青澜吃货群', '五百位邻居，每天说一家店', '吃货'),
  ]
}

/** Every kind of section that the app draws, one after another, to look at. */
export function everySection(ask: Ask): Section[] {
  const { city } = ask
  const scenes = ['lake', 'harbour', 'street', 'tea', 'market', 'lake']
  const views = (count: number) => keyed(scenes.slice(0, count).map((name) => scene(name, page(1))))
  const spaced = { marginTopBottom: 4, marginLeftRight: 4, marginBottom: 8, bgColor: '#fff' }
  const windows = { picturew: 4, picturew2: 2, picturew3: 2, picturew4: 3, picturew5: 4, picturew6: 3 }
  const captions = scenes.slice(0, 5).map((name, at) => ({
    ...scene(name),
    title: ['澜湖', '老港', '', '竹溪', '花市'][at],
    text: at % 2 ? '骑车二十分钟' : null,
  }))
  const view = (left: number, top: number, width: number, height: number, name: string) =>
    cell(left, top, width, height, scene(name).imgurl, page(1))
  const kinds = {
    rush: ['rush', 3],
    groupon: ['groupon', 3],
    coupon: ['coupon', 4],
    bargain: ['bargain', 3],
    fightgroup: ['tvfightgroup', 2],
  } as const
  const marked = { sort_icon: '1', buy_user: '1', goodsLabel: '甄选' }
  const colours = ['#dc4632', '#3d7edb', '#1f9d61']
  return [
    banner(scene('lake'), scene('harbour'), scene('street')),
    menu(areas, { dotalign: 'right', dotstyle: 'rectangle' }),
    menu(
      keyed(Object.values(areas).map((one, at) => ({ ...one, color: '#fff', bgColor: colours[at % 3] }))),
      { rownum: '3', pagenum: '6' },
      'menu2',
    ),
    news(city),
    news(city, 'notice2'),
    news(city, 'notice3', { title: '头条' }),
    { id: 'title', params: { link: page(1), butname: '看看' }, style: { background: '#fff', paddingBottom: 8 } },
    title('两行标题', '第二行说明', page(1)),
    { id: 'search', style: { marginBottom: 8 } },
    { id: 'search3', style: { background: '#fdeeeb', marginBottom: 8 } },
    search('找一位邻居', 3, '#3d7edb'),
    headlines(city, 3, 6),
    community(city, 'busts-in-silhouette', '青澜吃货群', '五百位邻居，每天说一家店', '吃货'),
    {
      id: 'magic_cube',
      height: 2,
      style: { width: 4, padding: 2, bgColor: '#fff' },
      data: keyed([
        view(0, 0, 2, 2, 'lake'),
        view(2, 0, 2, 1, 'harbour'),
        view(2, 1, 1, 1, 'tea'),
        view(3, 1, 1, 1, 'market'),
      ]),
    },
    ...Object.entries(windows).map(([id, count]) => ({ id, style: spaced, data: views(count) })),
    pictures(captions, 2),
    pictures(captions, 3, true),
    { id: 'picture', data: views(1) },
    { id: 'richtext', params: { content: articles(city)[0].content }, style: { padding: 12, background: '#fff' } },
    {
      id: 'line',
      style: { padding: 8, leftpadding: 16, background: '#fff', linestyle: 'dashed', bordercolor: '#ccc' },
    },
    { id: 'blank', style: { height: 12, background: '#eef1f3' } },
    ...Object.entries(kinds).flatMap(([id, [kind, styles]]) =>
      ['', '2', '3', '4'].slice(0, styles).map((style) => goods(ask, `${id}_goods${style}`, kind, 4, '', marked)),
    ),
    goods(ask, 'fightgroup_goods4', 'tvfightgroup', 4, '', marked),
  ]
}
