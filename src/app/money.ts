import { platformName } from '@/platform/device'
import { appState } from './state'
import { isYes } from './values'

/** Rounds yuan or points to hundredths. Half a cent counts as one, even where the binary fraction is a little less. */
export const roundToCents = (yuan: number) => Math.round(yuan * 100 + Math.sign(yuan) * 1e-6) / 100

/**
 * Whether virtual goods, such as a card or a better place in a list, may be sold on this device: operators can switch
 * that off on iPhones. Some replies carry the switch themselves.
 */
export const canSellVirtualGoods = (payclose: unknown = appState.customerService?.payclose) =>
  platformName !== 'ios' || !isYes(payclose)
