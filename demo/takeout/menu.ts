/*
 * Builds the answers for browsing takeout: the list of stores, one store's header, its menu, a
 * single dish and the store's reviews. The actions read the request from `fields` and return rows
 * under the app's own key names, with money as text with two decimals. The list and the menu both
 * rely on `menuOf` for what a store sells at the moment. The menu and the dish page share
 * `optionsOf` and `soldOut`, so that sizes, cart counts and stock agree between them.
 */
import type { Actions } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Goods, getMinPrice, getOptionCombinations, listPrice } from '../city/goods.ts'
import type { Member } from '../city/members.ts'
import { getStockToday } from '../city/orders.ts'
import { cityCentre, distance, formatDistance, isInRegion, parsePlace } from '../city/places.ts'
import { paginate } from '../city/records.ts'
import { isOpen, type Store, storeCategories } from '../city/stores.ts'
import { getReviews, serializeReview } from '../orders/reviews.ts'
import { getStoreProfile } from '../stores/profiles.ts'
import { cartItems, countInCart } from './cart.ts'
import { getMenuSections } from './sections.ts'
import { getDeliveryFee, getDeliveryTerms, getPackingFee } from './shops.ts'

const yuan = (amount: number) => amount.toFixed(2)
/**
 * A dish counts only while `ends` is later than the city's clock, even if it is still in
 * `goodsOnSale`. The comparison is strict, so a dish that ends exactly now is already left out.
 */
const menuOf = (city: City, store: Store) =>
  city.goodsOnSale.filter((one) => one.kind === 'citydelivery' && one.store === store.id && one.ends > city.now())
/**
 * Gives undefined if none of the lists contains the store's category.
 */
const className = ({ cate }: Store) => storeCategories.flatMap(({ list }) => list).find(({ id }) => id === cate)?.name

/** Returns 1 if every size is sold out today. */
function soldOut(city: City, goods: Goods) {
  // Each combination becomes a list of option ids, the form in which `getStockToday` is asked for
  // a size.
  const sizes = getOptionCombinations(goods).map((set) => set.map(({ id }) => id))
  // `every` is also true for an empty list, so `getOptionCombinations` has to return an entry even
  // for a dish without sizes. Otherwise that dish would show as sold out.
  return Number(sizes.every((options) => !getStockToday(city, goods, options)))
}

/**
 * Only the first spec is offered, and a dish without specs gives an empty list. Each option is
 * priced on its own, and its old price falls back to that of the dish if the variant has none.
 */
const optionsOf = (city: City, goods: Goods, member?: Member) =>
  (goods.specs[0]?.options ?? []).map(({ id, title }) => ({
    id,
    name: title,
    price: yuan(listPrice(goods, { options: [id] })),
    oldprice: yuan(goods.variants[id]?.oldPrice ?? goods.oldPrice),
    num: countInCart(city, member, goods, id),
    cartNum: countInCart(city, member, goods, id),
  }))

/** Store categories for each category of the filter. */
const classes: Record<string, number[]> = { 1: [101, 103], 2: [104, 105], 3: [102, 103, 106], 4: [203], 5: [203] }
/**
 * The keys are the `order` values that replace the default sort by distance: 2 puts the most liked
 * store first, 3 the best score, 4 the highest id.
 */
const orders: Record<string, (one: Store, other: Store) => number> = {
  2: (one, other) => other.likes - one.likes,
  3: (one, other) => other.score - one.score,
  4: (one, other) => other.id - one.id,
}

export default {
  citydelivery: {
    storeList({ city, fields, member }) {
      const { name = '', cate_one, region_id, order, page } = fields
      // The centre is a fallback for sorting only. The rows pass the plain result of `parsePlace`
      // to `formatDistance`, so a buyer without a place isn't treated there as standing in the
      // centre.
      const here = parsePlace(fields) ?? cityCentre
      const open = (store: Store) => isOpen(store, city.now())
      // Stores without a current dish are hidden. A `cate_one` that is 0 or not a number keeps all
      // categories, while a number without an entry in `classes` matches no store. The search
      // finds a store by its own name or by one of its dishes. The last sort puts open stores
      // first, and because `sort` is stable, the chosen order survives within the open and the
      // closed stores.
      const found = city.stores
        .filter((store) => store.takeout && menuOf(city, store).length)
        .filter(({ cate }) => !Number(cate_one) || classes[cate_one]?.includes(cate))
        .filter((store) => isInRegion(store.areaid, region_id))
        .filter((store) =>
          [store.name, ...menuOf(city, store).map((one) => one.name)].some((text) => text.includes(name)),
        )
        .sort(orders[order] ?? ((one, other) => distance(here, one) - distance(here, other)))
        .sort((one, other) => Number(open(other)) - Number(open(one)))
      const { rows, pages } = paginate(found, page)
      return {
        total: pages,
        advs: [{ thumb: '/pictures/scenes/market.png' }, { thumb: '/pictures/scenes/street.png' }],
        cartnum: cartItems(city).reduce((sum, line) => sum + (line.mid === member?.mid ? line.num : 0), 0),
        community: {
          communimg: '/pictures/logos/steaming-bowl.png',
          communname: '青澜吃饭群',
          commundesc: '今天吃什么，问问邻居',
          systel: city.platformInfor.phone,
        },
        list: rows.map((store) => ({
          id: store.id,
          storeid: store.id,
          logo: store.logo,
          storename: store.name,
          score: store.score,
          distance: formatDistance(parsePlace(fields), store),
          deliverymoney: yuan(getDeliveryTerms(store).ways[0] ? getDeliveryFee(city, store, member) : 0),
          salenum: menuOf(city, store).reduce((sum, { sold }) => sum + sold, 0),
          catename: className(store),
          is_business: Number(open(store)),
        })),
      }
    },

    // A tag without an explanation in the store's profile gets an empty text, so the app can list
    // all tags in the same way.
    cateList({ city, fields }) {
      const store = city.store(fields.storeid)
      const { explained } = getStoreProfile(city, store.id)
      return {
        imgstyle: { width: 750, height: 360 },
        storeinfo: {
          album: store.pictures,
          logo: store.logo,
          storename: store.name,
          score: store.score,
          catename: className(store),
          storehours: store.hours.replaceAll(' ', '，'),
          mobile: store.mobile,
          is_business: Number(isOpen(store, city.now())),
          tag: store.tags,
          tagslist: store.tags.map((title) => ({ title, content: explained[title] ?? '' })),
        },
      }
    },

    goodsInfo({ city, fields, member }) {
      const menu = menuOf(city, city.store(fields.storeid))
      // '其他' comes last and collects the dishes that have no section.
      const named = [...getMenuSections(city, Number(fields.storeid)).map(({ name }) => name), '其他']
      // Sections without a current dish are dropped before they are numbered, so the ids run from
      // 1 without gaps. If the first of three sections is empty, the second gets id 1. Both lists
      // below are built from this one, which keeps their ids in step.
      const sections = named.filter((name) => menu.some(({ section }) => (section || '其他') === name))
      return {
        catelist: sections.map((name, at) => ({ id: at + 1, name })),
        goodslist: sections.map((name, at) => ({
          id: at + 1,
          pid: at + 1,
          catename: name,
          categoods: menu
            .filter(({ section }) => (section || '其他') === name)
            .map((goods) => ({
              id: goods.id,
              pid: at + 1,
              name: goods.name,
              thumb: goods.picture,
              salenum: goods.sold,
              price: yuan(getMinPrice(goods)),
              oldprice: yuan(goods.oldPrice),
              vipstatus: goods.membersOnly ? '2' : goods.memberOff ? '1' : '0',
              vipdiscount: goods.memberOff,
              saleoverflag: soldOut(city, goods),
              num: countInCart(city, member, goods),
              optionarray: optionsOf(city, goods, member),
            })),
        })),
      }
    },

    // `deliveryprice` carries the packing fee here, as the label in `bzftext` says, and not the
    // fee for delivery.
    goodsDetail({ city, fields, member }) {
      const goods = city.requireOnSale(fields.id)
      const store = city.store(goods.store)
      return {
        thumbs: goods.pictures,
        goodsname: goods.name,
        price: yuan(getMinPrice(goods)),
        oldprice: yuan(goods.oldPrice),
        salenum: goods.sold,
        deliveryprice: yuan(getPackingFee(goods, store)),
        bzftext: '包装费',
        specarray: optionsOf(city, goods, member),
        num: countInCart(city, member, goods),
        saleoverflag: soldOut(city, goods),
        detail: goods.detail,
        sid: store.id,
        is_business: Number(isOpen(store, city.now())),
      }
    },
  },

  goods: {
    getComment({ city, fields }) {
      // The app shows the reviews of the whole store under each dish, so each review names its dish.
      const dishes = getReviews(city, { store: Number(fields.sid) }).flatMap((one) => {
        // A review of another kind of goods, or of goods that can't be found, is dropped by the
        // empty list below.
        const dish = city.allGoods.find(({ id, kind }) => id === one.goods && kind === 'citydelivery')
        return dish ? { ...one, text: `${dish.name}：${one.text}` } : []
      })
      // Paging comes after the filter, so dropped reviews leave no holes in a page.
      const { rows } = paginate(dishes, fields.page)
      return {
        commentinfo: rows.map((one) => ({ ...serializeReview(city, one), createtime: formatDateTime(one.time) })),
      }
    },
  },
} satisfies Actions
