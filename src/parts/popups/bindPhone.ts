import { isNativeApp } from '@/platform/device'
import { openPopup } from '@/platform/popups'

/** WeChat tells phone numbers to web pages and mini programs, not to apps. */
export const canGetWechatNumber = !isNativeApp

/** Asks the member for a phone number, proven by SMS; returns whether it was bound. */
export const bindPhoneBySms = () => openPopup<boolean>(() => import('./BindPhoneBySms.vue'))

/** Asks the member for a phone number, the easiest way there is; returns whether it was bound. */
export const bindPhone = () =>
  canGetWechatNumber ? openPopup<boolean>(() => import('./BindWechatPhone.vue')) : bindPhoneBySms()

/** Asks for a phone number after an action was refused for lack of one. A bargain needs one proven by SMS. */
export const offerPhoneBinding = (action: string) =>
  action === '&p=bargain&do=launchBargain' ? bindPhoneBySms() : bindPhone()
