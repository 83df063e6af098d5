/*
 * Builds the answer for a goods page and the ticker of recent buyers shown with it. `detail` looks
 * up the goods first, then derives prices, limits, options, tiers, buyers and store data from them
 * and from the current member, who may be missing. Amounts stay numbers while they are calculated
 * and mostly become strings with two decimals when they enter the answer; times turn from
 * milliseconds into whole seconds at the same point. The ticker merges two sources, paid orders
 * and price cuts, by giving both the same shape before filtering and sorting.
 */
import type { ActionContext, Actions } from '../city/actions.ts'
import { formatDate } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getFavouriteIds } from '../city/favourites.ts'
import {
  type Goods,
  getCurrentTier,
  getMemberDiscount,
  getMinPrice,
  getOptionCombinations,
  getOptionStock,
  goodsKinds,
  listPrice,
} from '../city/goods.ts'
import { hasMembershipCard } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { countOrdered, countOrderedToday } from '../city/orders.ts'
import { calculateCommission } from '../dealer/levels.ts'
import { getReviews, serializeReview } from '../orders/reviews.ts'
import { checkoutTerms } from '../orders/terms.ts'
import { getNewCardHolders } from '../wallet/cards.ts'
import { bargains, findBargain } from './bargains.ts'
import { getOpenGroups } from './groups.ts'
import { findChatGroup, goodsPageExtras, tagExplanations } from './pageExtras.ts'

/**
 * Rounds down, so 1999 ms gives 1.
 */
const seconds = (time: number) => Math.floor(time / 1000)
/**
 * Gives a string such as "5.00", so arithmetic has to be finished before the call.
 */
const yuan = (amount: number) => amount.toFixed(2)

/**
 * Makes one entry for each combination of options. `off` is only passed along for display and
 * isn't subtracted from the prices here.
 */
const variantsOf = (goods: Goods, off: number) =>
  getOptionCombinations(goods).map((set) => {
    const options = set.map(({ id }) => id)
    // The key depends on the order of the options: 3 and 7 give "3_7", not "7_3".
    const specs = options.join('_')
    // A bargain shows the same base price for every combination, while its alone price still
    // depends on the options.
    return {
      id: specs,
      specs,
      price: yuan(goods.kind === 'bargain' ? goods.price : listPrice(goods, { options })),
      aloneprice: yuan(listPrice(goods, { options, alone: true })),
      discount_price: off,
      stock: getOptionStock(goods, options),
      thumb: '',
    }
  })

/**
 * Results are 1 before the start, 2 on sale, 3 ended and 4 sold out. Time is checked before stock,
 * so goods that have ended report 3 even with nothing left. The start belongs to the sale, the end
 * doesn't: at exactly `ends` the result is already 3.
 */
function salesStatus(city: City, goods: Goods) {
  const now = city.now()
  if (goods.starts > now) return 1
  if (goods.ends <= now) return 3
  // Without a `perDay` value there is no daily quota, and today's orders aren't counted. With a
  // quota of 10, the tenth piece ordered today switches the result to 4 until the next day.
  return !goods.stock || (goods.perDay && countOrderedToday(city, goods) >= goods.perDay) ? 4 : 2
}

/** Returns recent buyers. For popular goods, it adds other members except the viewer. */
function buyersOf({ city, member }: ActionContext, { id, sold, starts }: Goods) {
  // Before the sale starts even the additional members are left out.
  if (starts > city.now()) return []
  // Looks only at the first line of an order. A member with several orders appears several times
  // here and is reduced to one entry below.
  const buyers = city.orders.filter((one) => one.paid && one.lines[0].goods === id).map((one) => city.member(one.buyer))
  // For id 503 and 61 sold, 503 % 7 is 6, so members 6 to 9 are added; with 60 sold the slice is
  // empty. The viewer is removed only from this group and still appears as a real buyer.
  const others = city.members.slice(id % 7, (id % 7) + (sold > 60 ? 4 : 0)).filter((one) => one !== member)
  // Buyers from later orders come first and take precedence over the additional members. The set
  // keeps the first occurrence, so a repeated buyer holds the place of the latest order.
  return [...new Set([...buyers.reverse(), ...others])].slice(0, 6)
}

/**
 * Turns cumulative upper bounds into separate ranges. With bounds 10 and 30 and 15 gone, the first
 * tier covers 1 to 10 and is 100% sold; the second covers 11 to 30 with 5 sold, 25% and a surplus
 * of 15.
 */
function tiersOf(goods: Goods) {
  // If there is no current tier, all tiers are shown as unsold.
  const gone = getCurrentTier(goods)?.gone ?? 0
  return goods.tiers.map(({ to, price }, at) => {
    // The lower bound comes from the previous tier, so the tiers have to be sorted by a strictly
    // rising `to`.
    const from = goods.tiers[at - 1]?.to ?? 0
    // Clamps to the tier's own size: tiers not reached yet show 0, and passed ones don't count
    // pieces of later tiers.
    const sold = Math.min(Math.max(gone - from, 0), to - from)
    // Rounding down keeps 100 for tiers that are completely sold; 199 of 200 gives 99.
    const proportion = Math.floor((sold / (to - from)) * 100)
    return { price, min: from + 1, max: to, proportion, buy_num: sold, surplus: to - from - sold }
  })
}

/**
 * Returns the purchase notice, and whether the buyer must accept it. If the merchant has deleted the notice, it stays
 * empty.
 */
export const getPurchaseNotice = ({ id, form, detail }: Goods) => ({
  describe: form.describe ?? detail.match(/<ul>.*<\/ul>/)?.[0] ?? '<p>到店出示券码即可使用，没用完随时可退。</p>',
  is_describe_tip: form.is_describe_tip ?? (goodsPageExtras[id]?.mustRead ? '1' : '0'),
})

function detail(context: ActionContext) {
  const { city, fields, member, serverUrl } = context
  const goods = city.requireOnSale(fields.id)
  // Zero means no member discount: `vipstatus` is then '0' and `vipprice` equals the normal price.
  const off = getMemberDiscount(goods)
  const store = city.store(goods.store)
  // The empty object lets goods without extras fall through to the defaults given at each use
  // below.
  const special = goodsPageExtras[goods.id] ?? {}
  const holder = Boolean(member && hasMembershipCard(member, city.now()))
  const price = getMinPrice(goods)
  const buyers = buyersOf(context, goods).map(({ avatar }) => avatar)
  // A guest counts as having bought nothing and sees the full limit. With a limit of 5 and 2
  // bought, `user_limit_num` is 3; it doesn't drop below 0.
  const bought = member ? countOrdered(city, goods, (order) => order.buyer === member.mid) : 0
  // `status` only tells whether the sale has started and stays '2' after its end; `sales_status`
  // reports the end. Spreading a zero or false condition adds no keys, so `spec` exists only for
  // goods with options and `diy_userInfo` only for packages. Kinds not listed under `postertype`
  // get 7.
  return {
    id: goods.id,
    type: String(goodsKinds[goods.kind]),
    goods_name: goods.name,
    title: goods.name,
    status: goods.starts > city.now() ? '1' : '2',
    sales_status: salesStatus(city, goods),
    starttime: seconds(goods.starts),
    endtime: seconds(goods.ends),
    stk: goods.stock,
    buy_num: goods.sold,
    todayselenum: countOrderedToday(city, goods),
    alldaylimit: goods.perDay,
    buy_limit: goods.limit,
    user_limit_num: Math.max(0, goods.limit - bought),
    price: yuan(price),
    oldprice: goods.oldPrice ? yuan(goods.oldPrice) : '',
    old_price: goods.oldPrice ? yuan(goods.oldPrice) : '',
    use_credit1: goods.points,
    aloneprice: yuan(getMinPrice(goods, true)),
    aloneprice_switch: goods.alonePrice ? 0 : 1,
    peoplenum: goods.groupSize,
    vipstatus: off ? '1' : '0',
    vipprice: yuan(roundToCents(price - off)),
    discount_price: off,
    levelname: '会员',
    levelarmy: 0,
    is_vip: Number(holder),
    is_open_vip: Number(off > 0),
    halfcard_text: city.words.halfcardtext,
    is_charge: goods.price ? '1' : '0',
    retainage: yuan(Number(goods.form.retainage) || 0),
    optionstatus: goods.specs.length ? '1' : '0',
    ...(goods.specs.length && {
      spec: {
        list: goods.specs.map(({ title, options }) => ({ title, item: options })),
        info: variantsOf(goods, off),
      },
    }),
    lp_status: goods.tiers.length ? '1' : '0',
    lp_set: tiersOf(goods),
    lp_now_stk: getCurrentTier(goods)?.left ?? 0,
    thumbs: goods.pictures,
    advs: goods.pictures,
    logo: goods.picture,
    videourl: special.video ?? '',
    imgstyle: { width: 750, height: 560 },
    bgmusic: special.music ?? '',
    pv: goods.likes,
    detail: goods.detail,
    description: goods.detail,
    ...getPurchaseNotice(goods),
    tag_list: goods.tags,
    tagslist: goods.tags.map((title) => ({ title, content: tagExplanations[title] ?? '' })),
    info_set: { use_info: '', price_info: '', hide_use: '0', hide_price: '0' },
    barset: special.rules ?? { playtitle: '', playdesc: '', playdetail: '' },
    is_participate: findBargain(city, goods, member)?.id ?? 0,
    is_follow: Number(getFavouriteIds(city, member, 'sale').includes(goods.id)),
    is_pool: '0',
    group_list: getOpenGroups(city, goods).map(({ id, starter, lacks, ends }) => ({
      id,
      avatar: starter.avatar,
      nickname: starter.nickname,
      lacknum: lacks,
      failtime: seconds(ends),
    })),
    user_list: buyers,
    avatar_list: buyers,
    comment: getReviews(city, { goods: goods.id }).map((one) => serializeReview(city, one)),
    community: findChatGroup(store.cate, city.platformInfor.phone),
    sid: store.id,
    shop: {
      sid: store.id,
      storename: store.name,
      storehours: store.hours,
      mobile: store.mobile,
      address: store.address,
      location: { lat: String(store.lat), lng: String(store.lng) },
    },
    hidestoreinfo: '0',
    dis_assistant: {
      is_show: Number(price > 50),
      max_commission: yuan(calculateCommission(city, member, price)),
      group_commission: 0,
      shaer_commission: 0,
      tipflag: Number(Boolean(special.recruits)),
      korea: 0,
    },
    ...(goods.kind === 'packages' && {
      diy_userInfo: {
        credit: member?.vouchers.toFixed(2) ?? '',
        dhtip1: '兑换券',
        dhtip2: '签到和参加调查可以换取兑换券',
        dhurl: `${serverUrl}?p=pay&do=vouchers`,
      },
    }),
    postertype: { rush: 3, groupon: 4, coupon: 5, tvfightgroup: 6, activity: 14 }[goods.kind as string] ?? 7,
    imgtext: 1,
    pddfoot: Number(Boolean(special.otherBar)),
    diyformid: checkoutTerms(city)[goods.id]?.form?.id ?? 0,
  }
}

export default {
  goods: { getGoodsDetail: detail },

  platform: {
    /** Members who have bought the goods or cut their price today. */
    payBarrageList(context) {
      const { city, fields } = context
      // Returns before the goods lookup, so this type needs no goods id.
      if (fields.type === '4') return getNewCardHolders(city)
      const goods = city.goods(fields.id)
      // Returning an empty array drops an order, which filters and maps in one pass. `off: 0`
      // gives purchases the same shape as cuts.
      const bought = city.orders.flatMap(({ buyer, paid, lines }) =>
        paid && lines[0].goods === goods.id ? { mid: buyer, time: paid.time, off: 0 } : [],
      )
      const cuts = bargains(city).flatMap((one) => (one.goods === goods.id ? one.cuts : []))
      // Filtering comes before the slice, so the six places go to the latest entries of today by
      // people other than the viewer. Filtering also creates a new array, so sorting doesn't
      // reorder the stored cuts.
      return (goods.kind === 'bargain' ? cuts : bought)
        .filter(({ mid, time }) => mid !== context.member?.mid && formatDate(time) === formatDate(city.now()))
        .sort((one, other) => other.time - one.time)
        .slice(0, 6)
        .map(({ mid, off }) => {
          const { avatar, nickname } = city.member(mid)
          return { avatar, nickname, bargainprice: off }
        })
    },
  },
} satisfies Actions
