import { isPhone } from '@/platform/device'
import { openPopup } from '@/platform/popups'

/** WeChat tells phone numbers to web pages and mini programs, not to apps. */
export const wechatTellsNumber = !isPhone

/** Asks the member for a phone number, proven by SMS; returns whether it was bound. */
export const bindPhoneBySms = () => openPopup<boolean>(() => import('./PhoneMask.vue'))

/** Asks the member for a phone number, the easiest way there is; returns whether it was bound. */
export const bindPhone = () =>
  wechatTellsNumber ? openPopup<boolean>(() => import('./Getvxphone.vue')) : bindPhoneBySms()

/** After the server has refused an action for want of a phone number. A bargain wants one proven by SMS. */
export const offerPhoneBinding = (action: string) =>
  action === '&p=bargain&do=launchBargain' ? bindPhoneBySms() : bindPhone()
