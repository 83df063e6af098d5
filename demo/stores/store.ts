import type { Actions } from '../city/actions.ts'
import { feeTerms, merchantTerms, privacyTerms } from '../platform/terms.ts'

export default {
  store: {
    storeSettled: () => ({ describe: merchantTerms, privacy: privacyTerms }),
    chargeList: () => ({ describe: feeTerms }),
  },
} satisfies Actions
