import { isNativeApp } from '@/platform/device'
import { urlEncode } from '@/platform/query'
import { readStorage } from '@/platform/storage'
import { settings } from '@/settings'
import { appState } from './state'

/** The id of the app's site on the server. Some storage keys end with it. */
export const siteId = '1'

const root = `${settings.siteroot}/addons/tavrel_murvale`
// Platform rule: the address has two slashes before "resource".
export const imageRoot = `${root}/h5//resource/image/`

/**
 * Returns the host of an address, or an empty text if the address is invalid. Relative addresses start at
 * `settings.contentRoot`.
 */
export function hostOf(address = '') {
  try {
    return new URL(address, settings.contentRoot).host
  } catch {
    return ''
  }
}

/**
 * Whether an address is on a host of the platform: the server, its pictures, or a host from the build settings. On
 * phones, the app's own host doesn't count, because the phone can load files of any other host through it.
 */
export function isPlatformHost(address?: string, onPhone = isNativeApp) {
  const host = hostOf(address)
  if (onPhone && host === location.host) return false
  const { siteroot, contentRoot, operatorPage, companySite, serviceOrders, sharedPage } = settings
  return [siteroot, contentRoot, operatorPage, companySite, serviceOrders, sharedPage, appState.imgPrefix].some(
    (one) => hostOf(one) === host,
  )
}

/**
 * Returns a complete web address, or undefined for any other text. The address is normalised, so that the phone reads
 * the same host from it as the app.
 */
export const parseWebUrl = (text = '') => (/^https?:\/\//i.test(text) && hostOf(text) ? new URL(text).href : undefined)

/**
 * Returns the portrait of a person who writes to the user. A picture on a foreign host would tell its owner when and
 * where it is viewed, so a default portrait replaces it. WeChat's portraits on qlogo.cn are allowed.
 */
export const safePortrait = (address?: string) =>
  isPlatformHost(address) || /\.qlogo\.cn$/.test(hostOf(address)) ? address : `${imageRoot}nLogin.png`

export function actionUrl(action: string) {
  const inviter = action.includes('&p=dating')
    ? `&${urlEncode({ dating_head_id: readStorage('dating_head_id') ?? '' })}`
    : ''
  return `${root}/core/common/uniapp.php?i=${siteId}${action}${inviter}`
}

/**
 * These fields replace fields of the same name from the caller. `i`, `p` and `do` belong to the address, and are never
 * sent as fields.
 */
export const commonRequestFields = () => ({
  i: undefined,
  p: undefined,
  do: undefined,
  wxapp_id: siteId,
  // Platform rule: the id is sent without commas.
  aid: String(appState.aid).replaceAll(',', ''),
  source: '3',
})
