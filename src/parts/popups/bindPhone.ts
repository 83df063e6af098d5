import { isNativeApp } from '@/platform/device'
import { openPopup } from '@/platform/popups'

/** WeChat gives phone numbers to web pages and mini programs, but not to native apps. */
export const canGetWechatNumber = !isNativeApp

/** Asks the member for a phone number and verifies it by SMS. Returns whether the number was bound. */
export const bindPhoneBySms = () => openPopup<boolean>(() => import('./BindPhoneBySms.vue'))

/**
 * Binds a phone number in the easiest way: through WeChat if possible, otherwise by SMS. Returns whether a number was
 * bound.
 */
export const bindPhone = () =>
  canGetWechatNumber ? openPopup<boolean>(() => import('./BindWechatPhone.vue')) : bindPhoneBySms()

/**
 * Offers to bind a phone number after the server has refused an action because the member has none. A bargain requires
 * a number that was verified by SMS.
 */
export const offerPhoneBinding = (action: string) =>
  action === '&p=bargain&do=launchBargain' ? bindPhoneBySms() : bindPhone()
