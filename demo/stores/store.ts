/*
 * Answers the customers' queries about stores: the categories for a filter, a searchable page of
 * stores, and the landing page of one category. All of them work on the shared category tree, and
 * the first two also read `city.stores`, which a new store enters on approval. A store's full set
 * of categories comes from its profile, since the store itself holds just the first one.
 */
import type { Actions } from '../city/actions.ts'
import { type Category, toFilterOptions } from '../city/filters.ts'
import { distance, isInRegion, type Place, parsePlace } from '../city/places.ts'
import { getById, paginate } from '../city/records.ts'
import { type Store, storeCategories } from '../city/stores.ts'
import { toStoreListItem } from './listing.ts'
import { getStoreProfile } from './profiles.ts'

const className = (cate: number) =>
  storeCategories.flatMap(({ list }) => list).find(({ id }) => id === cate)?.name ?? ''

/** File names of the logos, by subcategory. */
const classArt: Record<number, string> = {
  101: 'steaming-bowl',
  102: 'crab',
  103: 'pot-of-food',
  104: 'croissant',
  105: 'teapot',
  106: 'beer-mug',
  201: 'books',
  202: 'bouquet',
  203: 'strawberry',
  301: 'hammer-and-wrench',
  302: 'thread',
  303: 'barber-pole',
  304: 'broom',
  305: 'dog-face',
  306: 'camera',
  307: 'key',
  401: 'artist-palette',
  402: 'performing-arts',
  403: 'bicycle',
  404: 'balloon',
  501: 'hotel',
  502: 'house',
}

/** Sort orders of the filter bar: nearest, most liked, best rated, newest. */
const orders: Record<number, (here?: Place) => (one: Store, other: Store) => number> = {
  // Without a place to measure from, the lowest id comes first.
  1: (here) => (one, other) => (here ? distance(here, one) - distance(here, other) : one.id - other.id),
  2: () => (one, other) => other.likes - one.likes,
  3: () => (one, other) => other.score - one.score,
  4: () => (one, other) => other.id - one.id,
}

export default {
  store: {
    /** For a district, returns only the categories that have a store there. */
    cateList({ city, fields: { areaid } }) {
      const there = city.stores.filter((one) => isInRegion(one.areaid, areaid))
      const isThere = ({ list }: Category) => list?.some((one) => there.some((store) => store.cate === one.id))
      // An id ending in 00 stands for a whole city, so 331300 gets the full tree, while 331302
      // gets just the categories in use there.
      return toFilterOptions(!areaid || areaid.endsWith('00') ? storeCategories : storeCategories.filter(isThere), true)
    },

    homeList({ city, fields }) {
      const { order, cate_one, cate_two, region_id, search = '', page } = fields
      // The subcategory wins over the main category. Ids are compared as prefixes below, so '2'
      // finds 201 and 203, and the empty fallback matches every store.
      const cate = [cate_two, cate_one].find((id) => Number(id) > 0) ?? ''
      const here = parsePlace(fields)
      const catesOf = ({ id }: Store) => getStoreProfile(city, id).cates
      const found = city.stores.filter(
        (one) =>
          isInRegion(one.areaid, region_id) &&
          catesOf(one).some((each) => String(each).startsWith(cate)) &&
          [one.name, ...catesOf(one).map(className), ...one.tags].some((text) => text.includes(search)),
      )
      // Sorting in place is fine here, because `filter` made a new array and `city.stores` keeps
      // its order. A missing or unknown order falls back to the nearest first.
      const { rows, pages } = paginate(found.sort(orders[Number(order)]?.(here) ?? orders[1](here)), page)
      return { list: rows.map((one) => toStoreListItem(city, one, here)), total: pages }
    },

    oneCatePage({ fields: { id } }) {
      const { name, list } = getById(storeCategories, id, '没有这个分类')
      return {
        title: name,
        adv: [
          { thumb: '/pictures/scenes/street.png', link: 'pages/mainPages/index/diypage?type=2' },
          { thumb: '/pictures/scenes/market.png', link: `pages/mainPages/store/list?cate_one=${id}` },
        ],
        chilread: list.map((one) => ({ id: one.id, name: one.name, thumb: `/pictures/logos/${classArt[one.id]}.png` })),
      }
    },
  },
} satisfies Actions
