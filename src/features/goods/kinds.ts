import type { Id } from '@/app/values'
import { withQuery } from '@/platform/query'

interface GoodsKind {
  /** The server's module: `&p=<word>&do=homeList` lists such goods, and their orders name it as their plugin. */
  plugin?: string
  /** How such goods are advertised: the type of their poster and of their category list. */
  marketing: number
  /** The look of their cards in lists: a style of `GoodsStyle`, or "activity" for the cards of activities. */
  cardStyle?: string
  /** The address that shows one of them. */
  url: (id: Id) => string
}

const goodsPage = (goodsType: Id) => (goods_id: Id) => withQuery('pages/subPages/goods/index', { goods_id, goodsType })
const ownPage = (path: string, type?: Id) => (id: Id) => withQuery(path, { id, type })

/** Every kind of goods by its number, as pages, records and the checkout have it. */
const goodsKinds: Record<Id, GoodsKind> = {
  1: { plugin: 'rush', marketing: 3, cardStyle: 'rush', url: goodsPage(1) },
  2: { plugin: 'groupon', marketing: 4, cardStyle: 'groupon', url: goodsPage(2) },
  3: { plugin: 'tvfightgroup', marketing: 6, cardStyle: 'fight', url: goodsPage(3) },
  5: { plugin: 'coupon', marketing: 5, cardStyle: 'coupon', url: goodsPage(5) },
  7: { plugin: 'bargain', marketing: 7, cardStyle: 'bargain', url: goodsPage(7) },
  // Platform rule: goods for points open by the word `integral`; by their number they can't be bought.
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

/** What holds for a kind of goods; others that the server may add are shown on the goods page. */
export const goodsKind = (type: Id): GoodsKind => goodsKinds[type] ?? { marketing: 7, url: goodsPage(type) }

/** The kind whose goods a category list shows; its `type` is the marketing number. */
export const kindByMarketing = (type: Id) =>
  Object.values(goodsKinds).find(({ cardStyle, marketing }) => cardStyle && marketing === Number(type))
