/*
 * Joins the store entries of the filters with two actions that return fixed terms.
 */
import type { Module } from './city.ts'
import { store as filters } from './filters.ts'
import { feeTerms, merchantTerms, privacyTerms } from './world/terms.ts'

export default {
  ...filters,
  storeSettled: () => ({ describe: merchantTerms, privacy: privacyTerms }),
  chargeList: () => ({ describe: feeTerms }),
} satisfies Module
