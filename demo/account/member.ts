/*
 * Signs members in and builds the user centre. `login` finds or creates the member for an openid
 * and gives them a new token. `memberInfo` then returns guest data, a refusal or the full member
 * data, depending on the token and the member in the context. `copySignIns` creates members in the
 * same way as `login`, so they receive the same starting gifts in the new city.
 */
import { countUnread } from '../chat/messages.ts'
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { createMember, deleteAccount, hasMembershipCard, type Member } from '../city/members.ts'
import { credit } from '../city/money.ts'
import { newId } from '../city/records.ts'
import { invite } from '../dealer/dealers.ts'
import { giveFirstStore } from '../merchant/firstStore.ts'
import { countPendingOrders } from '../orders/list.ts'
import { getCardSavings } from '../wallet/cardUses.ts'
import { countOwnFavourites } from './favourites.ts'

/** Links in the user centre. */
const tools = {
  guest: [
    ['注册账号', 'pages/subPages/register/register', 'homemakingImg/grruzhu'],
    ['授权登录', 'pages/mainPages/login/minLogin', 'merchant/shareWx'],
    ['帮助中心', 'pages/subPages/helpCenter/helpCenter', 'dealer_tool/help'],
  ],
  member: [
    ['收货地址', 'pages/subPages/receivingAddress/receivingAddress', 'businesscard/dimingpian'],
    ['优惠券', 'pages/subPages/coupon/coupon', 'merchant/juan'],
    ['我的红包', 'pages/subPages/redpacket/myredpacket', 'merchant/hb'],
    ['实名认证', 'pages/subPages/attestationCenter/index?rzType=1', 'merchant/smrz'],
    ['分销中心', 'pages/subPages/dealer/index/index', 'dealer_tool/total'],
    ['求职进度', 'pages/subPages2/hirePlatform/deliverList/deliverList', 'recruit/jianli'],
    ['我的店铺', 'pages/subPages/merchant/merchantChangeShop/merchantChangeShop', 'centerMerchant/shopmain'],
    ['帮助中心', 'pages/subPages/helpCenter/helpCenter', 'dealer_tool/help'],
    ['设置', 'pages/mainPages/userset/userset', 'homemakingImg/yewu'],
  ],
}
/**
 * The icon 'merchant/juan' becomes /pictures/icons/merchant/juan.png.
 */
const toolGrid = (who: keyof typeof tools) =>
  tools[who].map(([title, link, icon]) => ({ title, link, icon: `/pictures/icons/${icon}.png`, kefuflag: 0 }))

/**
 * These are worked out anew for each request. Savings are sent as text with two decimals, so 3.5
 * becomes '3.50'.
 */
const counters = (city: City, member: Member) => ({
  ...countPendingOrders(city, member),
  collectnum: countOwnFavourites(city, member),
  news_total: countUnread(city, member),
  ellipsismoney: getCardSavings(city, member).toFixed(2),
})

const forEverybody = ({ city }: ActionContext) => ({
  bgimg: '/pictures/icons/merchantBg1.png',
  hideyue: '0',
  hidejifen: '0',
  halfcardstatus: '1',
  signstatus: '1',
  changeflag: 0,
  diy_userInfo: {},
  korea: city.platformInfor.languageStatus,
})

/** `openid` is the id of the member's WeChat account. */
function getOrCreateMember(city: City, openid: string, name: string, portrait: string) {
  // A returning member keeps the stored name and portrait and gets no second set of gifts.
  const known = city.members.find((one) => one.openid === openid)
  if (known) return known
  // `newId` reads `id`, but members carry `mid`, so the list is converted first.
  const mid = newId(city.members.map(({ mid }) => ({ id: mid })))
  const member = createMember(mid, openid, name, portrait)
  member.card = { ends: city.now() + 30 * day }
  city.members.push(member)
  giveFirstStore(city, member)
  credit(member, 20, '新邻居见面礼', city.now())
  credit(member, 25, '新邻居见面礼', city.now(), 'vouchers')
  return member
}

/** Creates the signed-in members of one city in another city, with the same tokens, so that they stay signed in. */
export function copySignIns(from: City, to: City) {
  for (const { openid, nickname, avatar, token } of from.members) {
    // Members without a token are skipped. Only the openid, name, portrait and token are carried
    // over; the mid is chosen again and may differ.
    if (token) getOrCreateMember(to, openid, nickname, avatar).token = token
  }
}

export default {
  member: {
    getRegisterSet: ({ city }) => city.registration,

    login({ city, fields }) {
      const member = getOrCreateMember(city, fields.openid, fields.nickName, fields.avatarUrl)
      // This runs at each login that has a `head_id`, even if the member already existed.
      if (fields.head_id) invite(city, member, Number(fields.head_id))
      // A new login replaces the previous token, so a member has one token at a time.
      member.token = crypto.randomUUID()
      return { token: member.token }
    },

    /** Pages send this request to check whether the user is signed in. */
    userData: (context) => void requireMember(context),

    memberInfo(context) {
      const { city, member, fields } = context
      if (!member) {
        // A token without a member means that the sign-in is no longer known, which the app must
        // tell apart from a guest who never sent one.
        if (fields.token) throw new Refusal('登录已过期，请重新登录', { errno: 2 })
        return { ...forEverybody(context), nickname: '', avatar: '', mid: '', user_set: toolGrid('guest') }
      }
      const { mid, nickname, avatar, mobile, balance, points } = member
      // Points and balance are sent as text: a balance of 20 becomes '20.00'.
      return {
        ...forEverybody(context),
        ...counters(city, member),
        mid,
        nickname,
        avatar,
        mobile,
        truemobile: mobile,
        mobilediv: mobile ? 0 : 1,
        credit1: String(points),
        credit2: balance.toFixed(2),
        halfcardflag: hasMembershipCard(member, city.now()) ? 1 : 0,
        // 1: the member owns an estate agency.
        storeStatus: city.stores.some(({ owner, cate }) => owner === mid && cate === 307) ? 1 : 0,
        user_set: toolGrid('member'),
      }
    },

    // `requireMember` runs before `deleteAccount`, so a guest's request is refused before anything
    // is deleted.
    cancellation: (context) => deleteAccount(context.city, requireMember(context)),
  },
} satisfies Actions
