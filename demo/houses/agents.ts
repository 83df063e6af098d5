/*
 * Serves a member's own corner of the property section: a page of links, the history of who looked
 * at their homes, and the application for a new agency. Each handler starts with `requireMember`.
 * `getHistory` joins visits to listings and members, and `createStore` checks the form, adds a
 * store profile to the city and hands it over for review.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import { splitList } from '../city/parseFields.ts'
import { newId, paginate } from '../city/records.ts'
import { requireDuty } from '../city/staff.ts'
import { createBlankStore, type Store } from '../city/stores.ts'
import { createStoreProfile, getStoreProfiles, submitStoreForReview } from '../stores/profiles.ts'
import { listings } from './data.ts'
import { visits } from './visits.ts'

const houses = 'pages/subPages2/houseproperty'
/** Pages that the app opens only through links from the server. */
const tools = [
  ['我的收藏', `${houses}/collectionhouse/collectionhouse`, 'red-heart'],
  ['浏览历史', `${houses}/browsinghistory/browsinghistory`, 'footprints'],
  ['我的预约', `${houses}/mymake/mymake`, 'spiral-calendar'],
  ['房产管理', `${houses}/secondeman/secondeman?newtype=0`, 'house'],
  ['发布订单', `${houses}/roomtypeorder/roomtypeorder`, 'receipt'],
  ['谁看过我', `${houses}/browsetime/browsetime?type=1`, 'eyes'],
  ['反馈列表', `${houses}/feedbcklist/feedbcklist`, 'megaphone'],
  ['中介入驻', `${houses}/merchantsettlement/merchantsettlement`, 'handshake'],
]

/** Returns the visits to the member's homes or, with `storeid`, to the homes of that agency. */
function getHistory(context: ActionContext) {
  const { city, fields } = context
  const { mid } = requireMember(context)
  // Asking for an agency's history needs the "look" duty there. The value 0 stands for the
  // member's private listings, as in `Listing.store`.
  const store = fields.storeid ? requireDuty(context, fields.storeid, 'look').store.id : 0
  // With a store, its listings count whoever published them. Without one, the first test keeps
  // agency listings out and the second keeps just the member's own.
  const own = listings(city).filter((one) => one.store === store && (store || one.member === mid))
  // Visits by the member to their own homes don't count. The visits also include those to
  // advisers, which drop out because their ids match no listing in `own`.
  const looks = visits(city)
    .filter(({ member, house }) => member !== mid && own.some(({ id }) => id === house))
    .sort((one, other) => other.begun - one.begun)
  const { rows, pages } = paginate(looks, fields.page)
  return {
    list: rows.map(({ member, house, begun, ended = begun }) => {
      const { avatar, nickname, mobile, card } = city.member(member)
      // The lookup can't fail, because `looks` holds only visits to homes in `own`.
      const { kind, form } = own.find(({ id }) => id === house)!
      // A visit without an end lasts 0 seconds, since `ended` defaults to `begun`. A visit of
      // 125,400 ms is rounded to 125 s and shown as 2 min 5 s.
      const stay = Math.round((ended - begun) / 1000)
      return {
        avatar,
        nickname,
        uptime: formatDateTime(begun),
        min: Math.floor(stay / 60),
        sec: stay % 60,
        // The app also shows visitors without a phone number. In the demo, these are members with a membership card.
        mobile: card ? '' : mobile,
        mid: member,
        houseimg: form.cover_image,
        housename: form.title,
        cid: house,
        type: String(kind),
      }
    }),
    total: pages,
  }
}

/** A new agency is reviewed like any other store. */
function createStore(context: ActionContext) {
  const { city, fields } = context
  const { mid } = requireMember(context)
  // In this form `storename` is the name of the agency and `name` that of its manager.
  const { storename: name, name: leader, mobile, address, logo = '', album = '' } = fields
  if (!name || !leader || !mobile || !address) throw new Refusal('请填写商家名称、店长、电话和地址')
  // The city is used if no area was chosen. Empty or non-numeric input gives 0 or NaN, and both
  // are refused.
  const areaid = Number(fields.current_area || fields.current_city)
  if (!areaid) throw new Refusal('请选择所在地区')
  // Stops a repeated submission by the same owner. Different members may use the same name.
  if (getStoreProfiles(city).some(({ store }) => store.owner === mid && store.name === name)) {
    throw new Refusal('您已经提交过这家店，请到我的店铺查看')
  }
  const pictures = splitList(album)
  // The blank store comes first so that the form's values replace its defaults. Missing or
  // unreadable coordinates become 0.
  const store: Store = {
    ...createBlankStore(),
    id: newId(getStoreProfiles(city).map((one) => one.store)),
    name,
    owner: mid,
    cate: 307,
    areaid,
    address,
    lat: Number(fields.lat) || 0,
    lng: Number(fields.lng) || 0,
    mobile,
    logo,
    pictures,
    about: '',
    hours: '09:00-18:00',
  }
  const profile = createStoreProfile(store, city)
  // `newId` looks at this list, so the profile must be in it before the next agency gets its id.
  getStoreProfiles(city).push(profile)
  submitStoreForReview(city, profile)
  return new Success('提交成功，请等待审核')
}

export default {
  house: {
    my(context) {
      const { avatar, nickname } = requireMember(context)
      const user_set = tools.map(([title, link, art]) => ({ title, link, icon: `/pictures/logos/${art}.png` }))
      return { avatar, nickname, user_set, storeStatus: 1 }
    },
    getHistory,
    createStore,
  },
} satisfies Actions
