import type { Actions, Ask } from '../city/actions.ts'
import { type Goods, type GoodsKind, goodsKinds, leastPrice } from '../city/goods.ts'
import { distance, placeOf } from '../city/places.ts'
import { pageOf } from '../city/records.ts'
import { storeClasses } from '../city/stores.ts'
import { goodsCard } from './goodsCards.ts'

const orders: [name: string, order: (ask: Ask) => (one: Goods, other: Goods) => number][] = [
  ['推荐', () => (one, other) => Number(!one.stock) - Number(!other.stock) || one.ends - other.ends],
  ['销量', () => (one, other) => other.sold - one.sold],
  ['价格', () => (one, other) => leastPrice(one) - leastPrice(other)],
  [
    '距离',
    ({ city, fields }) => {
      const here = placeOf(fields)
      const away = (goods: Goods) => (here ? distance(here, city.store(goods.store)) : goods.id)
      return (one, other) => away(one) - away(other)
    },
  ],
]

/** Goods of a kind that are or will be on sale, by the class that their maker has given them, or else their store's. */
function cards(ask: Ask, kind: GoodsKind) {
  const { city, fields } = ask
  const { sort = '1', keyword = '', page, page_index, is_vip } = fields
  const cate_id = Number(fields.cate_id) ? fields.cate_id : ''
  const found = city.stock.filter(
    (one) =>
      one.kind === kind &&
      one.ends > city.now() &&
      (is_vip !== '1' || one.memberOff > 0 || one.membersOnly) &&
      String(one.form.cateid || city.store(one.store).cate).startsWith(cate_id) &&
      one.name.includes(keyword),
  )
  const order = (orders[Number(sort) - 1] ?? orders[0])[1](ask)
  const { rows, pages } = pageOf(found.sort(order), page, Number(page_index) || 10)
  return { list: rows.map((one) => goodsCard(ask, one, placeOf(fields))), total: pages }
}

/** Who doesn't ask for the number of pages gets the bare list. */
const listed = (kind: GoodsKind) => ({
  homeList(ask: Ask) {
    const found = cards(ask, kind)
    return ask.fields.is_total === '1' ? found : found.list
  },
  cateList: () => storeClasses.map(({ id, name }) => ({ id, name })),
})
/** What the category lists call each kind. */
const advertised: Record<string, GoodsKind> = {
  3: 'rush',
  4: 'groupon',
  5: 'coupon',
  6: 'tvfightgroup',
  7: 'bargain',
  14: 'activity',
}

export default {
  goods: {
    /** Only classes that have something of the kind. */
    getGoodsCateList({ city, fields }) {
      const kind = advertised[fields.type]
      const there = new Set(
        city.stock.filter((one) => one.kind === kind).map((one) => Math.floor(city.store(one.store).cate / 100)),
      )
      const class_list = storeClasses
        .filter(({ id }) => there.has(id))
        .map(({ id, name }) => ({ id: String(id), name }))
      return { data: Object.fromEntries(orders.map(([name], at) => [at + 1, { name }])), params: { class_list } }
    },
  },

  rush: listed('rush'),
  groupon: listed('groupon'),
  coupon: listed('coupon'),
  tvcoupon: listed('coupon'),
  tvfightgroup: listed('tvfightgroup'),
  bargain: listed('bargain'),
  activity: {
    homeList(ask) {
      const { list, total } = cards(ask, 'activity')
      const shown = list.map((card) => {
        const { address, cate } = ask.city.store(ask.city.goods(card.id).store)
        const catename = storeClasses.flatMap(({ list }) => list).find(({ id }) => id === cate)?.name
        return { ...card, address, catename, type: goodsKinds.activity }
      })
      return { list: shown, total }
    },
  },
} satisfies Actions
