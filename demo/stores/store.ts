import type { Actions } from '../city/actions.ts'
import { type Class, entries } from '../city/filters.ts'
import { distance, isWithin, type Place, placeOf } from '../city/places.ts'
import { pageOf } from '../city/records.ts'
import { type Store, storeClasses } from '../city/stores.ts'
import { feeTerms, merchantTerms, privacyTerms } from '../platform/terms.ts'
import { storeListing } from './listing.ts'

const className = (cate: number) => storeClasses.flatMap(({ list }) => list).find(({ id }) => id === cate)?.name ?? ''

/** The orders of the filter bar: nearest, best liked, best rated, newest first. */
const orders: Record<number, (here?: Place) => (one: Store, other: Store) => number> = {
  1: (here) => (one, other) => (here ? distance(here, one) - distance(here, other) : one.id - other.id),
  2: () => (one, other) => other.likes - one.likes,
  3: () => (one, other) => other.score - one.score,
  4: () => (one, other) => other.id - one.id,
}

export default {
  store: {
    /** In a district: the classes that have a store there. */
    cateList({ city, fields: { areaid } }) {
      const there = city.stores.filter((one) => isWithin(one.areaid, areaid))
      const isThere = ({ list }: Class) => list?.some((one) => there.some((store) => store.cate === one.id))
      return entries(!areaid || areaid.endsWith('00') ? storeClasses : storeClasses.filter(isThere), true)
    },

    homeList({ city, fields }) {
      const { order, cate_one, cate_two, region_id, search = '', page } = fields
      const cate = [cate_two, cate_one].find((id) => Number(id) > 0) ?? ''
      const here = placeOf(fields)
      const found = city.stores.filter(
        (one) =>
          isWithin(one.areaid, region_id) &&
          String(one.cate).startsWith(cate) &&
          [one.name, className(one.cate), ...one.tags].some((text) => text.includes(search)),
      )
      const { rows, pages } = pageOf(found.sort(orders[Number(order)]?.(here) ?? orders[1](here)), page)
      return { list: rows.map((one) => storeListing(city, one, here)), total: pages }
    },

    storeSettled: () => ({ describe: merchantTerms, privacy: privacyTerms }),
    chargeList: () => ({ describe: feeTerms }),
  },
} satisfies Actions
