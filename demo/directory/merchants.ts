/*
 * Runs the phone book: searching merchants, paying for a phone number, claiming, and entering or
 * renewing a merchant. All handlers work on one list for each city, made from the starting rows
 * and the stores, and change its entries in place. A new entry goes from unpaid to checking once
 * its plan is paid, and the review makes it open or refused. Visitors see it while it is open, not
 * closed and its paid term still runs. Fees go through placeFeeOrder, whose onPaid callbacks make
 * the actual change.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { day, formatDate, minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getFavouriteIds, toggleFavourite } from '../city/favourites.ts'
import { onAccountDeleted } from '../city/members.ts'
import { placeFeeOrder } from '../city/orders.ts'
import { getFormFingerprint, splitList } from '../city/parseFields.ts'
import { distance, formatDistance, isInRegion, type Place, parsePlace } from '../city/places.ts'
import { getById, type Id, newId, paginate, perCity } from '../city/records.ts'
import { getCityId, getProvinceId } from '../city/regions.ts'
import { submitForReview } from '../city/review.ts'
import { houseAt } from '../city/streets.ts'
import { listingTerms } from './agreements.ts'
import {
  categoryPictures,
  firstMerchants,
  phoneBookCategories,
  phoneBookCategoryByStoreCategory,
} from './firstMerchants.ts'
import { findDuplicate, type Submission } from './submissions.ts'

interface Merchant extends Submission, Place {
  /**
   * Id of the store that the entry was made from or for. Entries without a store leave it
   * undefined.
   */
  store?: number
  name: string
  trade: number
  areaid: number
  address: string
  logo: string
  pictures: string[]
  about: string
  /** Description as HTML. */
  detail: string
  mobile: string
  wechat: string
  wechatCode: string
  /** `numberPrice`: price for seeing the phone number. `openTo`: ids of the members who have paid it. */
  numberPrice: number
  openTo: number[]
  /**
   * Undefined means that nobody can claim the merchant, while 0 means that claiming is free. Test
   * for undefined, not for a falsy value.
   */
  claimPrice?: number
  closed: boolean
  /** Id of the plan that was chosen last. */
  plan: number
  /**
   * End of the paid term as a timestamp. 0 means that no plan has been paid yet.
   */
  ends: number
  /**
   * Newest-first lists sort by this. A review sets it again, so waiting for one doesn't make an
   * entry look old.
   */
  since: number
  looks: number
  kept: number
  shares: number
}

/**
 * Start values for a new entry. `openTo` is left out on purpose of the spread: it would copy the
 * reference, and all merchants would share one array of payers.
 */
const fresh = { numberPrice: 0, closed: false, plan: 2, ends: 0, looks: 0, kept: 0, shares: 0 }

/**
 * Later spreads win: defaults first, then the row, then the computed values. The second row (at =
 * 1) ends 53 days after the founding and has 381 looks, while an unpaid row keeps ends at 0 until
 * its plan is paid.
 */
export const merchants = perCity((city): Merchant[] => [
  ...firstMerchants.map(({ street, number, art, ...row }, at) => ({
    ...fresh,
    mobile: '',
    wechat: '',
    wechatCode: '',
    detail: '',
    openTo: [],
    ...row,
    ...houseAt(street, number),
    address: `${street} ${number} 号`,
    logo: `/pictures/logos/${art.split('_')[0]}.png`,
    pictures: row.about ? [`/pictures/goods/${art}.png`, `/pictures/goods/${art}-2.png`] : [],
    ends: row.state === 'unpaid' ? 0 : city.founded + (30 + at * 23) * day,
    since: city.founded - at * 2.3 * day,
    looks: 410 - at * 29,
    kept: 36 - at * 3,
    shares: 18 - at,
  })),
  ...city.stores.flatMap((store): Merchant[] => {
    const { id, owner: mid, name, areaid, address, lat, lng, logo, pictures, mobile, about, likes } = store
    // Stores whose category has no counterpart in the phone book are left out by returning an
    // empty array to flatMap.
    const trade = phoneBookCategoryByStoreCategory[store.cate]
    if (!trade) return []
    // Derived from the store's likes: 360 likes give 360 looks, 9 kept and 4 shares.
    const seen = { looks: likes, kept: Math.round(likes / 40), shares: Math.round(likes / 90) }
    // `about` is shown as plain text in lists, so the tags are cut out. `detail` keeps the HTML.
    const plain = { about: about.replace(/<[^>]+>/g, ''), detail: about, wechat: '', wechatCode: '', openTo: [] }
    const term = { ends: city.founded + 200 * day, since: city.founded - (20 + id) * day, state: 'open' as const }
    const shown = { name, trade, areaid, address, lat, lng, logo, pictures, mobile }
    // The id is the store's id plus 15500: store 7 becomes merchant 15507. The starting rows must
    // stay clear of the numbers this produces, as favourites and orders refer to merchants by id.
    return [{ ...fresh, ...shown, ...plain, ...seen, ...term, id: 15500 + id, store: id, mid }]
  }),
])

// Closes the member's entries instead of removing them, so their ids stay in use. Entries that
// belong to a store are left as they are.
onAccountDeleted((city, mid) => {
  for (const merchant of merchants(city)) if (merchant.mid === mid && !merchant.store) merchant.closed = true
})

export const getMerchant = (city: City, id: Id) => getById(merchants(city), id, '商户不存在或已下架')
/**
 * Compares as text because the id can come from a request. Without the check for undefined, a
 * request without a store id would match the first merchant that has no store, as both sides would
 * read "undefined".
 */
export const findStoreMerchant = (city: City, store: Id) =>
  merchants(city).find((one) => one.store !== undefined && String(one.store) === String(store))
/**
 * Gate for the handlers that change an existing merchant. One with mid 0 has no owner.
 */
function ownMerchant(context: ActionContext, id: Id) {
  const merchant = getMerchant(context.city, id)
  if (merchant.mid !== requireMember(context).mid) throw new Refusal('这不是您的商户')
  return merchant
}

/**
 * The term is compared with the clock on each call, so an expired merchant disappears without any
 * job that changes its state.
 */
const isShown = (city: City, { state, closed, ends }: Merchant) => state === 'open' && !closed && ends > city.now()
/** Owners can still see a merchant that they have closed. */
const mayRead = (city: City, merchant: Merchant, reader?: { mid: number }) =>
  isShown(city, merchant) || merchant.mid === reader?.mid

/**
 * Returns the main category and the subcategory: 23 gives category 2 and then entry 23 of its
 * list. Either can be undefined, so callers use `?.`.
 */
const classesAt = ({ trade }: Merchant) => {
  const one = phoneBookCategories.find(({ id }) => id === Math.floor(trade / 10))
  return [one, one?.list?.find(({ id }) => id === trade)]
}
/** Main categories that a district doesn't have. */
const missing: Record<string, number[]> = { 331304: [4, 5], 331321: [4, 5, 6], 331322: [1, 2, 3, 4, 5, 6] }
/**
 * Categories for the entry form in one district. 331304 lacks 4 and 5, so 1, 2, 3 and 6 remain. If
 * none remain, `childrens` is an empty array instead of an object.
 */
function catelist(district: string) {
  const known = phoneBookCategories.filter(({ id }) => !missing[district]?.includes(id))
  return {
    parents: known.map(({ id, name }) => ({ id: String(id), name })),
    childrens: known.length ? Object.fromEntries(known.map(({ id, list }) => [id, list])) : [],
  }
}

/**
 * The fields that lists and the detail page have in common. The phone number isn't among them:
 * whoever calls this adds it.
 */
function listing(merchant: Merchant, here?: Place) {
  const [one, two] = classesAt(merchant)
  return {
    id: merchant.id,
    mid: merchant.mid,
    logo: merchant.logo,
    name: merchant.name,
    oneCateName: one?.name ?? '',
    twoCateName: two?.name ?? '',
    address: merchant.address,
    distance: formatDistance(here, merchant),
    desc: merchant.about,
    pv: merchant.looks,
    collectNum: merchant.kept,
    share: merchant.shares,
  }
}
/**
 * True if the number is free, or if the reader is the owner or has paid. A visitor who isn't
 * signed in is undefined and matches no id, not even the 0 of a merchant without an owner.
 */
const sees = ({ numberPrice, openTo, mid }: Merchant, reader?: number) =>
  !numberPrice || [mid, ...openTo].some((one) => one === reader)

/** Returns one page of a list of merchants. Phone numbers that the member hasn't paid for are missing. */
function page({ fields, member }: ActionContext, found: Merchant[]) {
  // Eight merchants a page. The `total` returned below is the number of pages, not of merchants.
  const { rows, pages } = paginate(found, fields.page, 8)
  const list = rows.map((one) => {
    const showtel = sees(one, member?.mid) ? 1 : 0
    return { ...listing(one, parsePlace(fields)), showtel, mobile: showtel ? one.mobile : '' }
  })
  return { list, total: pages }
}

/**
 * Days and price are also written out in the name, so change them together. New entries start with
 * plan 2.
 */
const plans = [
  { id: 1, name: '免费体验30天', days: 30, price: 0 },
  { id: 2, name: '半年68元', days: 180, price: 68 },
  { id: 3, name: '一年98元', days: 365, price: 98 },
]
/**
 * Leaves out the free month, so it can't be chosen to extend an existing merchant.
 */
const renewals = plans.slice(1)

/** Creates the order for a merchant's plan. After the payment, a new merchant is reviewed. */
function renew(context: ActionContext, merchant: Merchant, { id, name, days, price }: (typeof plans)[number]) {
  // The chosen plan is stored before the payment, so that myPageList can offer an order for the
  // same plan later.
  const { city } = context
  merchant.plan = id
  return placeFeeOrder(city, requireMember(context), {
    ...sale(merchant),
    purpose: '电话本入驻',
    detail: `${merchant.name}（${name}）`,
    price,
    // Extends from the later of the old end and now. With 10 days left, 180 more make 190; after
    // an expiry, the 180 days count from the payment. The state is checked so that a renewal
    // doesn't send an open merchant to review again.
    onPaid() {
      merchant.ends = Math.max(merchant.ends, city.now()) + days * day
      if (merchant.state === 'unpaid') startReview(city, merchant)
    },
  })
}
/**
 * Order fields that all three fees share. It must be spread first, because renew replaces `detail`
 * with a text that names the plan.
 */
const sale = ({ id, name, logo }: Merchant) => ({ plugin: 'yellowpage', about: id, detail: name, picture: logo })
/**
 * The result is worked out in a callback, which reads the text as it is when the review runs.
 */
const startReview = (city: City, merchant: Merchant) =>
  submitForReview(city, merchant, () => ({
    since: city.now(),
    state: merchant.about.length > 1 ? 'open' : 'refused',
  }))
/**
 * Status 1 hands over an order to pay. Status 0 means that there is none.
 */
const due = (orderid?: number) => (orderid ? { status: 1, orderid } : { status: 0 })

/**
 * Checks and converts the entry form. The result holds just what an owner may edit, with no owner,
 * state or term, so pageSettlement can assign it to an existing merchant as a whole. A `distid` of
 * 0 or an empty one falls back to `areaid`, which fits cities without districts.
 */
function parseForm({ fields }: ActionContext) {
  const { name, address, desc: about } = fields
  const place = parsePlace(fields)
  if (!name || !address || !about || !place || !fields.two_class) throw new Refusal('请完善资料')
  return {
    name,
    address,
    about,
    ...place,
    detail: fields.detail,
    mobile: fields.mobile,
    wechat: fields.wechat_number,
    wechatCode: fields.wechat_qrcode,
    logo: fields.logo,
    trade: Number(fields.two_class),
    areaid: Number(fields.distid) || Number(fields.areaid),
    pictures: splitList(fields.thumbs),
  }
}

export default {
  yellowpage: {
    homeInfo({ city }) {
      // Used for both the notices and the count. toSorted makes a copy, and `total` is the number
      // of merchants here, unlike in homeList.
      const found = merchants(city).filter((one) => isShown(city, one))
      return {
        adv: [
          {
            thumb: '/pictures/scenes/street.png',
            link: 'pages/subPages2/phoneBook/goodsClass/goodsClass?cate_one=1&cate_two=11&title=开锁',
          },
          { thumb: '/pictures/scenes/lake.png', link: `tel:${city.platformInfor.phone}` },
        ],
        community: {
          communimg: '/pictures/logos/telephone.png',
          communname: '青澜互助群',
          commundesc: '谁家要修，问一声就有人',
          id: '互助',
          systel: city.platformInfor.phone,
        },
        notice: found
          .toSorted((one, other) => other.since - one.since)
          .slice(0, 6)
          .map(({ id, since, name }) => ({ id, createtime: formatDate(since).slice(5), name })),
        total: found.length,
      }
    },

    // Filters whose field is missing, empty or 0 are skipped. The keyword is searched in the name,
    // the description and both category names, so 餐饮 also finds merchants that don't mention it
    // themselves.
    homeList(context) {
      const { city, fields } = context
      const { keyword = '', cate_one, cate_two, city_id, sort } = fields
      const here = parsePlace(fields)
      const found = merchants(city).filter(
        (one) =>
          isShown(city, one) &&
          isInRegion(one.areaid, city_id) &&
          (!Number(cate_one) || Math.floor(one.trade / 10) === Number(cate_one)) &&
          (!Number(cate_two) || one.trade === Number(cate_two)) &&
          [one.name, one.about, ...classesAt(one).map((each) => each?.name)].join().includes(keyword),
      )
      // Without a position every distance is 0, and sorting by distance keeps the order of the
      // list.
      const away = (one: Merchant) => (here ? distance(here, one) : 0)
      if (sort === '2' || sort === '3') found.sort((one, other) => other.looks - one.looks)
      else if (sort === '1') found.sort((one, other) => away(one) - away(other))
      else found.sort((one, other) => other.since - one.since)
      return page(context, found)
    },

    cateList({ city, fields: { search = '' } }) {
      const shown = merchants(city).filter((one) => isShown(city, one))
      // Counts visible merchants, so closed or expired ones don't add to the number beside a
      // subcategory.
      const num = (trade: number) => shown.filter((one) => one.trade === trade).length
      const found = phoneBookCategories.flatMap(({ id, name, list = [] }) => {
        // A match in the main category's name keeps its whole list. Otherwise the matching
        // subcategories stay: 海鲜 gives 餐饮 with that one entry, and main categories with nothing
        // left are dropped.
        const below = name.includes(search) ? list : list.filter((one) => one.name.includes(search))
        const picture = `/pictures/logos/${categoryPictures[id - 1]}.png`
        return below.length
          ? { id: String(id), name, logo: picture, below: below.map((one) => ({ ...one, num: num(one.id) })) }
          : []
      })
      const parents = found.map(({ below, ...one }) => one)
      return { list: { parents, childrens: Object.fromEntries(found.map(({ id, below }) => [id, below])) } }
    },

    // Goes through the favourite ids and looks up each merchant, so the page follows the order of
    // the favourites. Ids of merchants that the member may no longer read drop out.
    myCollectList(context) {
      const { city } = context
      const member = requireMember(context)
      const found = merchants(city).filter((one) => mayRead(city, one, member))
      return page(
        context,
        getFavouriteIds(city, member, 'listing').flatMap((id) => found.filter((one) => one.id === id)),
      )
    },

    pageDetail(context) {
      const { city, member, fields } = context
      // A merchant can be opened by its own id or by its store's id.
      const found = fields.id ? getMerchant(city, fields.id) : findStoreMerchant(city, fields.sid)
      if (!found || !mayRead(city, found, member)) throw new Refusal('商户不存在或已下架')
      // Owners don't raise their own count. This comes before listing, so `pv` includes the
      // present visit.
      if (found.mid !== member?.mid) found.looks++
      const info = {
        ...listing(found, parsePlace(fields)),
        storeid: String(found.store ?? 0),
        mid: String(found.mid),
        thumbs: found.pictures,
        mobile: found.mobile,
        wechat_number: found.wechat,
        wechat_qrcode: found.wechatCode,
        lat: found.lat,
        lng: found.lng,
        detail: found.detail,
        showtel: sees(found, member?.mid) ? 1 : 0,
        querymoney: found.numberPrice.toFixed(2),
        claimdiv: found.claimPrice === undefined ? 0 : 1,
        claimmoney: (found.claimPrice ?? 0).toFixed(2),
        aCollect: getFavouriteIds(city, member, 'listing').includes(found.id) ? 1 : 0,
      }
      return { info, remark: '' }
    },

    // Sells a look at the phone number. The price is 0 for those who can see it already, and once
    // an order is paid, `openTo` makes sees true for the buyer.
    pageQuery(context) {
      const { city } = context
      const merchant = getMerchant(city, context.fields.id)
      const member = requireMember(context)
      const orderid = placeFeeOrder(city, member, {
        ...sale(merchant),
        purpose: '查看电话',
        price: sees(merchant, member.mid) ? 0 : merchant.numberPrice,
        // Tests the merchant as it is when this is called, since it may have been closed or have
        // expired after the order was placed.
        available() {
          if (!mayRead(city, merchant, member)) throw new Refusal('商户不存在或已下架')
        },
        onPaid: () => merchant.openTo.push(member.mid),
      })
      return due(orderid)
    },

    /** Claims a merchant. A minute later, the merchant belongs to the member. */
    pageClaim(context) {
      const { city } = context
      const merchant = getMerchant(city, context.fields.id)
      const member = requireMember(context)
      const orderid = placeFeeOrder(city, member, {
        ...sale(merchant),
        purpose: '认领商户',
        price: merchant.claimPrice ?? 0,
        // Reads the live merchant, so it refuses as soon as another claim has been paid.
        available() {
          if (merchant.claimPrice === undefined) throw new Refusal('这个商户已经有人认领了')
        },
        // The price is cleared at once, although the owner changes a minute later. Otherwise
        // somebody else could claim the merchant during that minute.
        onPaid() {
          merchant.claimPrice = undefined
          city.schedule(minute, () => {
            merchant.mid = member.mid
          })
        },
      })
      return due(orderid)
    },
    pageCorrection: (context) => void getMerchant(context.city, context.fields.id),

    // toggleFavourite tells whether the merchant is a favourite now, and the public count moves by
    // one in the same direction.
    pageCollect(context) {
      const merchant = getMerchant(context.city, context.fields.id)
      const kept = toggleFavourite(context.city, requireMember(context), 'listing', merchant.id)
      merchant.kept += kept ? 1 : -1
      return new Success(kept ? '收藏成功' : '取消收藏成功')
    },
    addShare: ({ city, fields }) => void getMerchant(city, fields.id).shares++,

    myPageList(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // Includes closed, unpaid, refused and expired entries, since this is where owners deal with
      // them.
      const mine = merchants(city).filter((one) => one.mid === mid)
      const { rows, pages } = paginate(mine, fields.page, 8)
      const list = rows.map((merchant) => {
        const { id, logo, name, closed, ends, state } = merchant
        const [one, two] = classesAt(merchant)
        // An open entry gets '1' while visitors can see it, and '0' once it is closed or has run
        // out. Closing is also reported on its own in `status`.
        const shown = { unpaid: '2', checking: '3', refused: '4', open: isShown(city, merchant) ? '1' : '0' }
        return {
          id,
          logo,
          name,
          oneClassName: one?.name,
          twoClassName: two?.name,
          meal_endtime: ends ? formatDate(ends) : '0',
          showstatus: shown[state],
          status: closed ? '0' : '1',
          orderid: state === 'unpaid' ? renew(context, merchant, getById(plans, merchant.plan, '')) : 0,
        }
      })
      return { list, total: pages, meallist: renewals }
    },

    // Looks the plan up among the renewals, so id 1, the free month, isn't found.
    renewPage(context) {
      const { fields } = context
      return due(renew(context, ownMerchant(context, fields.pageid), getById(renewals, fields.mealid, '请选择套餐')))
    },
    // Opening a merchant again doesn't extend its term: if that has run out, visitors still don't
    // see it.
    changeStatus(context) {
      const merchant = ownMerchant(context, context.fields.id)
      merchant.closed = !merchant.closed
      return new Success(merchant.closed ? '下架成功' : '上架成功')
    },

    getPageInfo(context) {
      const { city, fields } = context
      // Without either id, '-' matches no store, `merchant` stays undefined and the form starts
      // empty, with 331302 as its district.
      const merchant = fields.id ? ownMerchant(context, fields.id) : findStoreMerchant(city, fields.sid || '-')
      const district = String(merchant?.areaid ?? 331302)
      const areaid = getCityId(district)
      // The district is 0 if the city has no districts.
      const region = { provinceid: getProvinceId(district), areaid, distid: district === areaid ? 0 : district }
      // A missing or zero `sid` means a merchant without a store, and the owner check is skipped.
      const store = Number(fields.sid) ? city.store(fields.sid) : undefined
      if (store && store.owner !== requireMember(context).mid) throw new Refusal('您不是这家店的店主')
      return {
        agreement: listingTerms,
        meallist: plans,
        catelist: catelist(district),
        ...region,
        pageinfo: merchant && {
          id: merchant.id,
          storeid: String(merchant.store ?? 0),
          name: merchant.name,
          address: merchant.address,
          pro_code: region.provinceid,
          city_code: region.areaid,
          area_code: region.distid,
          lat: merchant.lat,
          lng: merchant.lng,
          one_class: Math.floor(merchant.trade / 10),
          two_class: merchant.trade,
          desc: merchant.about,
          detail: merchant.detail,
          mobile: merchant.mobile,
          wechat_number: merchant.wechat,
          logo: merchant.logo,
          wechat_qrcode: merchant.wechatCode,
          thumbs: merchant.pictures,
          remark: '',
          salesman: null,
        },
      }
    },
    area2cate: ({ fields }) => catelist(fields.distid),

    // Saves the entry form. With a `pageid` it edits that merchant; otherwise it makes a new one
    // and returns the order for its plan.
    pageSettlement(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      const entered = parseForm(context)
      if (fields.pageid) {
        // Object.assign writes into the entry of the list itself, after ownMerchant has checked
        // the owner. Term and payers are kept.
        const merchant = Object.assign(ownMerchant(context, fields.pageid), entered)
        // Editing is how a refused merchant gets another review, without a second payment. In the
        // other states the edit leaves the state alone.
        if (merchant.state === 'refused') startReview(city, merchant)
        return new Success('保存成功', { status: 0 })
      }
      const form = getFormFingerprint(fields)
      const store = Number(fields.storeid) || undefined
      // Sending the same form twice, for instance after a lost answer, finds the first entry again
      // instead of adding another.
      const before = findDuplicate(merchants(city), { mid }, form)
      const made: Merchant = before ?? {
        ...fresh,
        ...entered,
        id: newId(merchants(city)),
        mid,
        store,
        state: 'unpaid',
        form,
        openTo: [],
        since: city.now(),
      }
      // New entries go to the front of the list, as handlers such as myPageList show it in its own
      // order.
      if (!before) merchants(city).unshift(made)
      // An earlier entry that is already paid has left the unpaid state. It gets no new order, and
      // due then answers with status 0.
      const orderid =
        made.state === 'unpaid' ? renew(context, made, getById(plans, fields.meralid, '请选择入驻类型')) : undefined
      return new Success('提交成功，请等待审核', due(orderid))
    },
  },
} satisfies Actions
