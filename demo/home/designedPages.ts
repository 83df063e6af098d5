/*
 * Composes the front page of the city and a page of links from the section builders.
 * createFrontPage runs anew for each call and reads the member, the date and the goods from the
 * context, while areaButtons is one record made when the module loads. The order of the returned
 * arrays matters, because sections are later addressed by position.
 */
import type { ActionContext } from '../city/actions.ts'
import type { Section } from '../city/area.ts'
import { findUpcomingFestival } from '../city/calendar.ts'
import { listTabsSection, postsSection, storesSection } from './content.ts'
import {
  bannerSection,
  communitySection,
  goodsListUrl,
  goodsSection,
  headlinesSection,
  menuButtons,
  menuSection,
  noticesSection,
  offersSection,
  operatorPageUrl,
  sceneSlide,
  searchSection,
  titleSection,
} from './sections.ts'

/**
 * Each row holds a label, a picture name and a target, and menuButtons keys them C1001, C1002 and
 * so on in this order. The type scanned in the last row is the key under which setup.ts registers
 * createScannedPage. The record is shared with allSections, so users of it must copy a button
 * before they change it.
 */
export const areaButtons = menuButtons([
  ['美食外卖', 'steaming-bowl', operatorPageUrl(1)],
  ['周边好店', 'convenience-store', operatorPageUrl(2)],
  ['酒店民宿', 'bed', 'pagesA/hotelhomepage/hotelhomepage'],
  ['房屋租售', 'house-with-garden', 'pages/subPages2/houseproperty/houseproperty'],
  ['招聘求职', 'briefcase', 'pages/subPages2/hirePlatform/recruitmentList/recruitmentList'],
  ['家政维修', 'broom', operatorPageUrl(18)],
  ['同城信息', 'newspaper', 'pages/mainPages/pocketIInformant/pocketIInformant'],
  ['顺风车', 'automobile', 'pages/subPages2/hitchRide/index/index'],
  ['相亲交友', 'two-hearts', operatorPageUrl(16)],
  ['我的', 'bust-in-silhouette', 'pages/mainPages/userCenter/userCenter'],
  ['名片广场', 'card-index', operatorPageUrl(13)],
  ['电话本', 'telephone', 'pages/subPages2/phoneBook/phoneBook'],
  ['签到有礼', 'wrapped-gift', 'pages/subPages/signdesk/index/index'],
  ['积分商城', 'coin', 'pages/subPages/integral/integralShop/integralShop'],
  ['砍价', 'kitchen-knife', operatorPageUrl(5)],
  ['周末去玩', 'kite', operatorPageUrl(6)],
  ['青澜头条', 'rolled-up-newspaper', 'pages/mainPages/headline/index'],
  ['吃什么', 'pot-of-food', 'pages/subPages2/storeClass/storeClass?id=1'],
  ['我要开店', 'key', 'pages/mainPages/Settled/Settled'],
  ['扫码直达', 'mobile-phone', operatorPageUrl('scanned')],
])

/** Pages that normally open by a QR code, for users who have none to scan. */
export const createScannedPage = (): Section[] => [
  titleSection('街上的码，这里也能点', '卡上、车上、短信里的，都在'),
  menuSection(
    menuButtons([
      ['绑定实体卡', 'credit-card', 'pages/mainPages/realCard/realCard?cardsn=80010086&salt=k7m2'],
      ['会员激活码', 'crown', 'pages/mainPages/memberCard/getMembership/getMembership?code=HUBIN88'],
      ['付车费', 'taxi', 'pages/subPages/buyOrder/index?masid=1012'],
      ['话费充值', 'telephone', 'pages/subPages2/voucherCenter/voucherCenter'],
      ['提现记录', 'coin', 'pages/mainPages/cashApplication/cashApplication'],
    ]),
  ),
]

/**
 * newHomePage numbers these sections, and getItemParams looks one up by its number in a later
 * request. The count and order must therefore stay the same between the two calls. Put content
 * that varies inside a section, as the festival title does, instead of adding or leaving out an
 * entry.
 */
export function createFrontPage(context: ActionContext): Section[] {
  const { city, member } = context
  // The platform's name and logo stand in for nickname and avatar when nobody is signed in.
  const { name, logo } = city.platformInfor
  // There may be no festival near. The title of the rush section then ends after its first words;
  // otherwise the festival's name follows.
  const festival = findUpcomingFestival(city.now())
  // goodsSection takes the section id and the kind of goods separately: fightgroup_goods2 shows
  // goods of the kind tvfightgroup, and that exact id also makes it add oldprice to the cards.
  return [
    {
      id: 'area_select',
      params: { nickname: member?.nickname ?? name, avatar: member?.avatar ?? logo },
      style: { showtype: '0', background: '#fff' },
    },
    searchSection('找店、找好吃的、找邻居', 1),
    bannerSection(
      sceneSlide('lake', 'pages/mainPages/headline/headlineDetail?headline_id=1'),
      sceneSlide('harbour', operatorPageUrl(6)),
      sceneSlide('tea', operatorPageUrl(2)),
      sceneSlide('street', 'pages/subPages2/lottery/lotteryIndex/lotteryIndex?id=1'),
      sceneSlide('market', 'pages/subPages/friendshelp/friendshelp?id=1'),
    ),
    menuSection(areaButtons),
    noticesSection(city),
    offersSection(
      ['alarm-clock', '限时抢购|好价只有几个钟头', 'pages/subPages/special/rushspeci/rushspeci'],
      ['shopping-bags', '一起拼|三五邻居一个好价', operatorPageUrl(3)],
      ['admission-tickets', '领券中心|到店就能用', operatorPageUrl(4)],
    ),
    titleSection('限时抢购', `抢完为止${festival ? `，${festival.name}将至` : ''}`, goodsListUrl(3)),
    goodsSection(context, 'rush_goods', 'rush'),
    headlinesSection(city),
    titleSection('附近好店', '走几步就到', 'pages/mainPages/store/list'),
    storesSection(context, 'shop', 3),
    { id: 'search2', style: { marginBottom: 0 } },
    titleSection('一起拼', '三五个邻居，一个好价', operatorPageUrl(3)),
    goodsSection(context, 'fightgroup_goods2', 'tvfightgroup'),
    titleSection('邻居在说', '闲置、拼车、找猫、搭把手', 'pages/mainPages/pocketIInformant/pocketIInformant'),
    postsSection(context),
    communitySection(city, 'busts-in-silhouette', '青澜吃货群', '五百位邻居，每天说一家店', '吃货'),
    listTabsSection(
      ['团购', 'groupon', 'groupon'],
      ['好店', 'store', 'store'],
      ['优惠券', 'coupon', 'coupon'],
      ['邻居', 'pocket', 'pocket'],
      ['周末', 'activity', 'activity'],
      ['招聘', 'recruit', 'recruit'],
    ),
  ]
}
