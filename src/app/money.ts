import { platformName } from '@/platform/device'
import { appState } from './state'
import { isOne } from './values'

/** Yuan, or points, to the nearest hundredth, without the dust of binary fractions: half a cent counts as one. */
export const cents = (yuan: number) => Math.round(yuan * 100 + Math.sign(yuan) * 1e-6) / 100

/**
 * Whether what isn't a thing, such as a card or a better place in a list, may be sold on this device: the operator can close
 * that on iPhones. Some replies carry the switch themselves.
 */
export const sellsHere = (payclose: unknown = appState.customerService?.payclose) =>
  platformName !== 'ios' || !isOne(payclose)
