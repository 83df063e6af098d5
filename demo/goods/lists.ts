/*
 * Answers list requests for several kinds of goods and supplies the category and sort choices that
 * go with them. `cards` does the shared work: it filters the goods on sale by the request's
 * fields, sorts them, takes one page and turns just those rows into cards. `listActions` binds it
 * to a kind, while `activity` calls it directly and adds details of the store. The table `orders`
 * serves both the sorting and the menu of sort names, so the two stay in step.
 */
import type { ActionContext, Actions } from '../city/actions.ts'
import { type Goods, type GoodsKind, getMinPrice, goodsKinds } from '../city/goods.ts'
import { distance, parsePlace } from '../city/places.ts'
import { paginate } from '../city/records.ts'
import { storeCategories } from '../city/stores.ts'
import { toGoodsCard } from './goodsCards.ts'

/**
 * A `sort` number is a position here plus one, so moving an entry changes what existing requests
 * mean. Each entry takes the context first, which lets the distance order read the viewer's place
 * once per request instead of once per comparison. In the first order, goods in stock against
 * sold-out goods give 0 - 1 = -1 and come first; ties go to the sale that ends sooner.
 */
const orders: [name: string, order: (context: ActionContext) => (one: Goods, other: Goods) => number][] = [
  ['推荐', () => (one, other) => Number(!one.stock) - Number(!other.stock) || one.ends - other.ends],
  ['销量', () => (one, other) => other.sold - one.sold],
  ['价格', () => (one, other) => getMinPrice(one) - getMinPrice(other)],
  [
    '距离',
    ({ city, fields }) => {
      const here = parsePlace(fields)
      // Without a place in the request there is no distance to measure, so the goods are ordered
      // by id.
      const away = (goods: Goods) => (here ? distance(here, city.store(goods.store)) : goods.id)
      return (one, other) => away(one) - away(other)
    },
  ],
]

/**
 * Returns goods of a kind that are or will be on sale. Goods without a category of their own use the category of their
 * store.
 */
function cards(context: ActionContext, kind: GoodsKind) {
  const { city, fields } = context
  const { sort = '1', keyword = '', page, page_index, is_vip } = fields
  // '0', a missing value and text that isn't a number become '', which `startsWith` accepts for
  // every category. A main category matches by prefix: '4' finds 401.
  const cate_id = Number(fields.cate_id) ? fields.cate_id : ''
  const found = city.goodsOnSale.filter(
    (one) =>
      one.kind === kind &&
      one.ends > city.now() &&
      (is_vip !== '1' || one.memberOff > 0 || one.membersOnly) &&
      String(one.form.cateid || city.store(one.store).cate).startsWith(cate_id) &&
      one.name.includes(keyword),
  )
  // A number outside the table, or text such as 'x', finds no entry and falls back to the first
  // order.
  const order = (orders[Number(sort) - 1] ?? orders[0])[1](context)
  // `sort` works in place, but on the new array from `filter`, so `city.goodsOnSale` keeps its
  // order.
  const { rows, pages } = paginate(found.sort(order), page, Number(page_index) || 10)
  // `total` is the number of pages, not of goods.
  return { list: rows.map((one) => toGoodsCard(context, one, parsePlace(fields))), total: pages }
}

/** Without `is_total`, the response is the bare list, without the number of pages. */
const listActions = (kind: GoodsKind) => ({
  homeList(context: ActionContext) {
    const found = cards(context, kind)
    return context.fields.is_total === '1' ? found : found.list
  },
  cateList: () => storeCategories.map(({ id, name }) => ({ id, name })),
})
/** Kinds of goods by the type number in category lists. */
const kindByListType: Record<string, GoodsKind> = {
  3: 'rush',
  4: 'groupon',
  5: 'coupon',
  6: 'tvfightgroup',
  7: 'bargain',
  14: 'activity',
}

export default {
  goods: {
    /** Only categories that contain goods of the kind. */
    getGoodsCateList({ city, fields }) {
      const kind = kindByListType[fields.type]
      // Dividing by 100 reduces a store's category to its main category: 401 becomes 4, which is
      // compared with the ids in `storeCategories`.
      const there = new Set(
        city.goodsOnSale.filter((one) => one.kind === kind).map((one) => Math.floor(city.store(one.store).cate / 100)),
      )
      const class_list = storeCategories
        .filter(({ id }) => there.has(id))
        .map(({ id, name }) => ({ id: String(id), name }))
      // The keys start at 1 to match what `cards` expects in `sort`: 1 is 推荐 and 4 is 距离.
      return { data: Object.fromEntries(orders.map(([name], at) => [at + 1, { name }])), params: { class_list } }
    },
  },

  rush: listActions('rush'),
  groupon: listActions('groupon'),
  coupon: listActions('coupon'),
  tvcoupon: listActions('coupon'),
  tvfightgroup: listActions('tvfightgroup'),
  bargain: listActions('bargain'),
  activity: {
    homeList(context) {
      const { list, total } = cards(context, 'activity')
      const shown = list.map((card) => {
        const { address, cate } = context.city.store(context.city.goods(card.id).store)
        // The store's `cate` is a subcategory, so the nested lists are flattened before the
        // search. Without a match `catename` is undefined and drops out of the JSON.
        const catename = storeCategories.flatMap(({ list }) => list).find(({ id }) => id === cate)?.name
        return { ...card, address, catename, type: goodsKinds.activity }
      })
      return { list: shown, total }
    },
  },
} satisfies Actions
