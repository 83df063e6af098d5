/*
 * Serves the form with which an owner registers or edits a store, and sells the plans that open
 * it. The form is filled from the store and its profile, and saving splits it again: public data
 * goes to the store, the rest to the profile. A new store starts as an unpaid profile, and paying
 * for a plan sends it to review, which adds it to `city.stores`. Every action that changes an
 * existing store by its id first checks the owner through `requireOwnProfile`.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { escapeHtml } from '../city/escapeHtml.ts'
import { decodeBase64, splitList } from '../city/parseFields.ts'
import { newId, perCity } from '../city/records.ts'
import { getCityId, getProvinceId, getRegionName } from '../city/regions.ts'
import { createBlankStore, type Store, storeCategories } from '../city/stores.ts'
import { feeTerms, merchantTerms, privacyTerms } from '../city/terms.ts'
import { categoryTree, findCategories } from '../homemaking/categories.ts'
import { companyOptions, getCompanyOption } from '../jobs/companies.ts'
import { changeDeliveryTerms, type DeliveryMode, type DeliveryTerms, getDeliveryTerms } from '../takeout/shops.ts'
import {
  getStorePlans,
  getStoreProfile,
  getStoreProfiles,
  orderStorePlan,
  requireOwnProfile,
  type StoreProfile,
  submitStoreForReview,
} from './profiles.ts'

/** Sections of the store form. 1: enabled. */
export const storeFormSections = perCity(() => ({ recruit: 1, delivery: 1, housekeep: 1, house: 1, hotel: 1 }))

/**
 * Ids are strings counted from 1, so the second title gets '2'. Inserting a title in the middle
 * would shift the ids of those after it.
 */
const choices = (titles: string) => titles.split(' ').map((title, at) => ({ id: String(at + 1), title }))
const services = choices('免费停车 含早餐 可带宠物 接送机 行李寄存')

/**
 * `selectflag` is present just on chosen subcategories, since spreading `false` adds no key.
 */
const typelist = (chosen: number[] = []) =>
  storeCategories.map(({ id, name, list }) => ({
    id: String(id),
    name,
    twotype: list.map((one) => ({
      id: String(one.id),
      name: one.name,
      ...(chosen.includes(one.id) && { selectflag: 1 }),
    })),
  }))

/** Form fields that only the owner sees. Those in `ownLists` hold lists, joined by commas. */
const ownFields =
  'name verkey recruit_switch recruit_nature_id recruit_scale_id recruit_industry_id acceptstatus deliverydistance deliverymoney lowdeliverymoney housestatus sale_id'
const ownLists = 'recruit_adv deliverytype thumbimages'

/**
 * Reads a field that the form sends as JSON in Base64. Whatever fails on the way, decoding or
 * parsing, reaches the user as the same refusal.
 */
function decoded<T>(text: string | undefined): T[] {
  try {
    return JSON.parse(decodeBase64(text ?? ''))
  } catch {
    throw new Refusal('提交的内容有误，请重新填写')
  }
}

/** Names of the delivery modes in the form. */
const deliveryModeNames: [string, DeliveryMode][] = [
  ['store', 1],
  ['make', 2],
  ['own', 0],
]

/**
 * Modes and distance are left out of the result when the form has none, so the caller can tell
 * them from entered values. The two amounts are always present.
 */
function parseDeliveryTerms({
  deliverytype,
  deliverydistance,
  deliverymoney = '',
  lowdeliverymoney = '',
}: ActionContext['fields']): Partial<DeliveryTerms> {
  // The result follows the order of `deliveryModeNames`, not that of the form: 'own,store' gives
  // [1, 0]. The order matters, because the cart calculates its costs with a store's first mode.
  const chosen = deliveryModeNames.filter(([name]) => splitList(deliverytype).includes(name)).map(([, way]) => way)
  return {
    ...(chosen.length && { ways: chosen }),
    ...(deliverydistance && { range: Number(deliverydistance) }),
    // An empty amount is 0.
    freight: Number(deliverymoney),
    least: Number(lowdeliverymoney),
  }
}

/** Returns the form's values for an existing store. */
function formOf(city: City, { store, album, form }: StoreProfile) {
  // The order of the keys below decides which value wins. Those before `...form` are defaults that
  // the owner's saved fields replace, and those after it come from the store or the job data and
  // replace saved fields of the same name.
  const terms = getDeliveryTerms(store)
  const areaid = String(store.areaid)
  const district = !areaid.endsWith('00')
  return {
    recruit_adv: [],
    deliverytype: deliveryModeNames.filter(([, way]) => terms.ways.includes(way)).map(([name]) => name),
    acceptstatus: 0,
    deliverydistance: String(terms.range),
    deliverymoney: String(terms.freight),
    lowdeliverymoney: String(terms.least),
    housestatus: '0',
    hotellabel: [],
    ...form,
    recruit_nature_id: getCompanyOption(city, store.id, 'nature'),
    recruit_scale_id: getCompanyOption(city, store.id, 'scale'),
    recruit_industry_id: getCompanyOption(city, store.id, 'industry'),
    id: store.id,
    storename: store.name,
    mobile: store.mobile,
    provinceid: getProvinceId(areaid),
    areaid: getCityId(areaid),
    distid: district ? areaid : '',
    address: store.address,
    lat: store.lat,
    lng: store.lng,
    introduction: store.about,
    storehours: store.hours.split(' ').map((part) => {
      // '07:00-17:30' becomes the start 07:00 and the end 17:30. Saving joins them with the same
      // hyphen, and the periods with a space.
      const [startTime, endTime] = part.split('-')
      return { startTime, endTime }
    }),
    logo: store.logo,
    adv: store.pictures,
    album,
    deliverystatus: store.takeout ? 1 : 0,
    housekeepstatus: store.atHome ? 1 : 0,
    hotelstatus: store.hotel ? 1 : 0,
  }
}

/** Saves the form. If a new store is sent again after a lost response, the unpaid store is updated. */
function saveStoreForm(context: ActionContext): StoreProfile {
  const { city, fields } = context
  const { mid } = requireMember(context)
  // With an id, the store must belong to the member. Without one, an unpaid store of the same
  // owner and name is taken as the same submission.
  const known = fields.storeid
    ? requireOwnProfile(context, fields.storeid)
    : getStoreProfiles(city).find(
        ({ store, state }) => store.owner === mid && state === 'unpaid' && store.name === fields.storename,
      )
  // The order is kept, because the first category becomes `store.cate`.
  const cates = decoded<{ twolevel: string }>(fields.cateidArray).map(({ twolevel }) => Number(twolevel))
  const all = storeCategories.flatMap(({ list }) => list)
  if (!fields.storename || !fields.address) throw new Refusal('请填写店铺名称和地址')
  // This also catches an entry without a usable number, as NaN equals no id.
  if (!cates.length || cates.some((cate) => !all.some(({ id }) => id === cate))) throw new Refusal('请选择行业分类')
  // The district is optional: without it, the store is assigned to the city.
  const region = fields.distid || fields.areaid
  if (!getRegionName(region)) throw new Refusal('请选择所在地区')
  // Escaping keeps a quote in the address from ending the `src` attribute. These images go into
  // the description when no store id was sent.
  const thumbs = splitList(fields.thumbimages).map((src) => `<img src="${escapeHtml(src)}">`)
  const entered = {
    name: fields.storename,
    cate: cates[0],
    areaid: Number(region),
    address: fields.address,
    lat: Number(fields.lat) || 0,
    lng: Number(fields.lng) || 0,
    hours: decoded<{ startTime: string; endTime: string }>(fields.storehours)
      .map(({ startTime, endTime }) => `${startTime}-${endTime}`)
      .filter((part) => /^\d\d:\d\d-\d\d:\d\d$/.test(part))
      .join(' '),
    mobile: fields.mobile,
    logo: fields.logo,
    pictures: splitList(fields.adv),
    about: fields.storeid
      ? fields.introduction
      : `<p>${escapeHtml(fields.introduction).replaceAll('\n', '<br>')}</p>${thumbs.join('')}`,
    takeout: fields.deliverystatus === '1',
    atHome: fields.housekeepstatus === '1',
    hotel: fields.hotelstatus === '1',
  } satisfies Partial<Store>
  // Built anew from the request, so a field that wasn't sent doesn't keep its former value.
  const form = {
    ...Object.fromEntries(ownFields.split(' ').map((name) => [name, fields[name]])),
    ...Object.fromEntries(ownLists.split(' ').map((name) => [name, splitList(fields[name])])),
    housekeeping: decoded<string>(fields.store_housekeep_cate),
    hotellabel: fields.hotellabel ? decoded<string>(fields.hotellabel) : [],
  }
  const album = splitList(fields.album)
  // No store has been changed up to here, so a form refused by the checks above leaves the
  // existing data as it was.
  if (known) {
    // The store object must stay the same one. `city.stores` shares it, and `getStoreProfiles`
    // finds profiles by identity, so a replaced object would get a second profile.
    Object.assign(known.store, entered)
    changeDeliveryTerms(known.store, parseDeliveryTerms(fields))
    // The dealer who referred the store can't change later.
    return Object.assign(known, { cates, form: { ...form, sale_id: known.form.sale_id }, album })
  }
  // Id and owner come last, so that nothing from the blank store or the form replaces them. The id
  // is chosen against all profiles, because stores waiting for payment aren't in `city.stores`
  // yet.
  const store: Store = {
    ...createBlankStore(),
    ...entered,
    id: newId(getStoreProfiles(city).map((one) => one.store)),
    owner: mid,
  }
  changeDeliveryTerms(store, parseDeliveryTerms(fields))
  const page = { video: '', panorama: '', papers: {}, explained: {}, news: [] }
  // With `ends` at 0, `getStorePlans` still offers the free plan. The first paid order moves
  // `ends` ahead, and the free plan disappears.
  const profile: StoreProfile = { ...page, store, state: 'unpaid', reason: '', ends: 0, cates, form, album }
  // The store goes into the list of profiles alone. Customers' lists read `city.stores`, where
  // approval puts it.
  getStoreProfiles(city).push(profile)
  return profile
}

/** A new member gets a store for testing (id from 90000). It counts as registered only after an order for a plan. */
const hasSettled = ({ store, state, charge }: StoreProfile) =>
  state === 'open' && (Boolean(charge) || store.id < 90_000)

export default {
  store: {
    storeSettled(context) {
      const { city, fields, member } = context
      // Without an id, the form is for a new store, and the answer lacks `store` and the options
      // that depend on it.
      const own = fields.id ? requireOwnProfile(context, fields.id) : undefined
      const { recruit, delivery, housekeep, house, hotel } = storeFormSections(city)
      const chosen = (own?.form.housekeeping ?? []) as string[]
      return {
        describe: merchantTerms,
        privacy: privacyTerms,
        top_img: '/pictures/scenes/street.png',
        top_link: 'pages/mainPages/agreement/agreement?agremType=ff',
        systemphone: city.platformInfor.phone,
        typelist: typelist(own?.cates),
        provinceid: '330000',
        areaid: '331300',
        distid: '331302',
        havestore: getStoreProfiles(city).some((one) => one.store.owner === member?.mid && hasSettled(one)) ? 1 : 0,
        chargestatus: 1,
        is_recruit: recruit,
        ...(recruit && companyOptions),
        is_housekeep: housekeep,
        ...(housekeep && { all_housekeep_cate: categoryTree }),
        store_housekeep_cate: findCategories(chosen.map(Number)),
        ...(own && {
          store: formOf(city, own),
          is_delivery: delivery,
          is_house: house,
          is_hotel: hotel,
          hotellabel: services,
        }),
      }
    },

    createStore(context) {
      const profile = saveStoreForm(context)
      // Saving a refused store sends it to review again. An unpaid one waits for its order
      // instead, and an open one stays open with the new data.
      if (profile.state === 'refused') submitStoreForReview(context.city, profile)
      return { storeid: profile.store.id }
    },

    // Without a store id, all plans are listed, including the free one. Prices are sent as text
    // with two decimals, such as '168.00'.
    chargeList: ({ city, fields }) => ({
      typelist: getStorePlans(fields.storeid ? getStoreProfile(city, fields.storeid) : undefined).map((one) => ({
        ...one,
        id: String(one.id),
        price: one.price.toFixed(2),
      })),
      describe: feeTerms,
    }),

    createChargeOrder(context) {
      // Choosing the same plan again returns the order that is still unpaid, while another plan
      // cancels it. A free plan is already settled when this returns, hence status 0 below.
      const order = orderStorePlan(context, requireOwnProfile(context, context.fields.storeid), context.fields.typeid)
      return { status: order.price ? 1 : 0, orderid: order.id }
    },
  },
} satisfies Actions
