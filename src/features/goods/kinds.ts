import type { Id } from '@/app/values'
import { withQuery } from '@/platform/query'

interface GoodsKind {
  /** The server's module: `&p=<word>&do=homeList` lists such goods, and their orders name it as their plugin. */
  word?: string
  /** How such goods are advertised: the type of their poster and of their category list. */
  marketing: number
  /** The look of their cards in lists: a style of `GoodsStyle`, or "activity" for the cards of activities. */
  cards?: string
  /** The address that shows one of them. */
  url: (id: Id) => string
}

const goodsPage = (goodsType: Id) => (goods_id: Id) => withQuery('pages/subPages/goods/index', { goods_id, goodsType })
const ownPage = (path: string, type?: Id) => (id: Id) => withQuery(path, { id, type })

/** Every kind of goods by its number, as pages, records and the checkout have it. */
const goodsKinds: Record<Id, GoodsKind> = {
  1: { word: 'rush', marketing: 3, cards: 'rush', url: goodsPage(1) },
  2: { word: 'groupon', marketing: 4, cards: 'groupon', url: goodsPage(2) },
  3: { word: 'tvfightgroup', marketing: 6, cards: 'fight', url: goodsPage(3) },
  5: { word: 'coupon', marketing: 5, cards: 'coupon', url: goodsPage(5) },
  7: { word: 'bargain', marketing: 7, cards: 'bargain', url: goodsPage(7) },
  // Platform rule: goods for points open by the word `integral`; by their number they can't be bought.
  8: { word: 'consumption', marketing: 7, url: goodsPage('integral') },
  9: {
    word: 'activity',
    marketing: 14,
    cards: 'activity',
    url: ownPage('pages/subPages2/coursegoods/coursegoods', 9),
  },
  10: {
    word: 'housekeep',
    marketing: 7,
    url: ownPage('pages/subPages2/homemaking/homemakingDetails/homemakingDetails'),
  },
}

/** What holds for a kind of goods; others that the server may add are shown on the goods page. */
export const goodsKind = (type: Id): GoodsKind => goodsKinds[type] ?? { marketing: 7, url: goodsPage(type) }

/** The kind whose goods a category list shows; its `type` is the marketing number. */
export const kindByMarketing = (type: Id) =>
  Object.values(goodsKinds).find(({ cards, marketing }) => cards && marketing === Number(type))
