import type { ActionContext, Actions } from '../city/actions.ts'
import { currentAgent } from '../city/agents.ts'
import type { GoodsKind } from '../city/goods.ts'
import { isInRegion, parsePlace } from '../city/places.ts'
import { paginate } from '../city/records.ts'
import type { Store } from '../city/stores.ts'
import { goodsPageUrl, toGoodsCard } from '../goods/goodsCards.ts'
import { type Article, articles } from '../info/articles.ts'
import { getVisiblePosts } from '../posts/posts.ts'
import { storePageUrl, toStoreListItem } from '../stores/listing.ts'

/** Popular searches, and the colours of the search bar. */
export const hotWords = {
  data: ['面', '湖边', '海鲜', '周末', '花', '茶', '猫', '搬家'],
  serbgw: '#ffffff',
  serbgn: '#f7f7f7',
}

/** Card style for each kind of goods. The search leaves out other kinds. */
const cards: Partial<Record<GoodsKind, string>> = {
  rush: 'rush',
  groupon: 'groupon',
  tvfightgroup: 'fight',
  coupon: 'coupon',
  bargain: 'bargain',
}

/** Searches everything in the current city for a word. The results are grouped by the tabs of the search page. */
function find(context: ActionContext) {
  const { city, fields } = context
  const word = fields.search?.trim() ?? ''
  const says = (...texts: string[]) => word && texts.some((text) => text.includes(word))
  const here = parsePlace(fields)
  const agent = currentAgent(city.agents, fields)
  const stores = city.stores.filter(({ areaid }) => isInRegion(areaid, agent.areaid))
  const onSale = city.goodsOnSale.filter((one) => one.ends > city.now() && stores.some(({ id }) => id === one.store))
  // Only the first city has headlines and posts.
  const hasArticles = agent === city.agents[0]

  const offer = (store: Store, kind: GoodsKind) => {
    const goods = onSale.find((one) => one.store === store.id && one.kind === kind)
    return goods && { name: goods.name, jump_link: goodsPageUrl(goods) }
  }
  const storeRow = (store: Store) => ({
    ...toStoreListItem(city, store, here),
    jump_link: storePageUrl(store),
    pv: store.likes,
    goods: {
      active: offer(store, 'rush'),
      fightgroup: offer(store, 'tvfightgroup'),
      groupon: offer(store, 'groupon'),
      coupon: offer(store, 'coupon'),
    },
  })
  const headline = ({ id, title, picture, reads }: Article) => ({
    title,
    display_img: picture,
    browse: reads,
    jump_link: `pages/mainPages/headline/headlineDetail?headline_id=${id}`,
  })

  return [
    {
      type: '1',
      name: '商品',
      list: onSale
        .filter((one) => cards[one.kind] && says(one.name, one.about, ...one.tags))
        .map((one) => ({ goods_type: cards[one.kind], info: toGoodsCard(context, one, here) })),
    },
    { type: '2', name: '店铺', list: stores.filter((one) => says(one.name, one.about, ...one.tags)).map(storeRow) },
    {
      type: '3',
      name: '头条',
      list: articles(city)
        .filter((one) => hasArticles && says(one.title, one.summary))
        .map(headline),
    },
    // Only the number of posts counts here: the app loads them with another request.
    { type: '4', name: '帖子', list: getVisiblePosts(city).filter(({ content }) => hasArticles && says(content)) },
  ]
}

export default {
  platform: {
    /** Tabs without results come last. A new search opens the first tab. */
    Search(context) {
      const found = find(context).sort((one, other) => Number(!one.list.length) - Number(!other.list.length))
      const { type, list } = found.find((one) => one.type === context.fields.type) ?? found[0]
      const { rows, pages } = paginate(type === '4' ? [] : (list as object[]), context.fields.page)
      return { tabinfo: found.map(({ type, name }) => ({ type, name })), list: rows, total: pages }
    },
  },
} satisfies Actions
