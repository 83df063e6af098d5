import type { Actions } from '../city/actions.ts'
import { type Class, entries } from '../city/filters.ts'
import { isWithin } from '../city/places.ts'
import { storeClasses } from '../city/stores.ts'
import { feeTerms, merchantTerms, privacyTerms } from '../platform/terms.ts'

export default {
  store: {
    /** In a district: the classes that have a store there. */
    cateList({ city, fields: { areaid } }) {
      const there = city.stores.filter((one) => isWithin(one.areaid, areaid))
      const isThere = ({ list }: Class) => list?.some((one) => there.some((store) => store.cate === one.id))
      return entries(!areaid || areaid.endsWith('00') ? storeClasses : storeClasses.filter(isThere), true)
    },

    storeSettled: () => ({ describe: merchantTerms, privacy: privacyTerms }),
    chargeList: () => ({ describe: feeTerms }),
  },
} satisfies Actions
