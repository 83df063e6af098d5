import type { Value } from '@/app/values'
import { withQuery } from '@/platform/query'

interface GoodsKind {
  /** The server's module: `&p=<plugin>&do=homeList` lists these goods, and their orders have the same `plugin`. */
  plugin?: string
  /** Type number in requests for posters and category lists. */
  marketing: number
  /** A key of `cardStyles`, or "activity" for `ActivityCards`. */
  cardStyle?: string
  url: (id: Value) => string
}

const goodsPage = (goodsType: Value) => (goods_id: Value) =>
  withQuery('pages/subPages/goods/index', { goods_id, goodsType })
const ownPage = (path: string, type?: Value) => (id: Value) => withQuery(path, { id, type })

/** Kinds of goods by the number that pages, records and the checkout use. */
const goodsKinds: Record<Value, GoodsKind> = {
  1: { plugin: 'rush', marketing: 3, cardStyle: 'rush', url: goodsPage(1) },
  2: { plugin: 'groupon', marketing: 4, cardStyle: 'groupon', url: goodsPage(2) },
  3: { plugin: 'tvfightgroup', marketing: 6, cardStyle: 'fight', url: goodsPage(3) },
  5: { plugin: 'coupon', marketing: 5, cardStyle: 'coupon', url: goodsPage(5) },
  7: { plugin: 'bargain', marketing: 7, cardStyle: 'bargain', url: goodsPage(7) },
  // Platform rule: goods for points open with the word "integral". Opened with the number 8, they can't be bought.
  8: { plugin: 'consumption', marketing: 7, url: goodsPage('integral') },
  9: {
    plugin: 'activity',
    marketing: 14,
    cardStyle: 'activity',
    url: ownPage('pages/subPages2/coursegoods/coursegoods', 9),
  },
  10: {
    plugin: 'housekeep',
    marketing: 7,
    url: ownPage('pages/subPages2/homemaking/homemakingDetails/homemakingDetails'),
  },
}

/** Returns the settings of a kind. Kinds that the app doesn't know open on the goods page. */
export const goodsKind = (type: Value): GoodsKind => goodsKinds[type] ?? { marketing: 7, url: goodsPage(type) }

/** Returns the kind by its `marketing` number, which category lists call `type`. */
export const kindByMarketing = (type: Value) =>
  Object.values(goodsKinds).find(({ cardStyle, marketing }) => cardStyle && marketing === Number(type))
