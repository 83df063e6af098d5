import { platformName } from '@/platform/device'
import { appState } from './state'
import { isYes } from './values'

/**
 * Rounds yuan or points to two decimals. The tiny addition makes 1.005 round up, although its binary value is slightly
 * lower.
 */
export const roundToCents = (yuan: number) => Math.round(yuan * 100 + Math.sign(yuan) * 1e-6) / 100

/**
 * Virtual goods are, for example, membership cards and better positions in a list. `payclose` 1: the operator has
 * disabled their sale on iPhones. Some responses contain their own `payclose`.
 */
export const canSellVirtualGoods = (payclose: unknown = appState.customerService?.payclose) =>
  platformName !== 'ios' || !isYes(payclose)
