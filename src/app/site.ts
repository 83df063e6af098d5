import { isNativeApp } from '@/platform/device'
import { urlEncode } from '@/platform/query'
import { readStorage } from '@/platform/storage'
import { settings } from '@/settings'
import { appState } from './state'

/** Which site of the server this app shows. Some records in storage carry it in their key. */
export const siteId = '1'

const root = `${settings.siteroot}/addons/tavrel_murvale`
/** The folder of the platform's pictures. */
export const imageRoot = `${root}/h5//resource/image/`

/** The host that an address leads to, or an empty text if it is no address. Relative addresses lead to the server. */
export function hostOf(address = '') {
  try {
    return new URL(address, settings.contentRoot).host
  } catch {
    return ''
  }
}

/**
 * Whether an address is on one of the platform's own hosts: that of its server, of its pictures, or one that the build
 * names. On phones the app's own host doesn't count, since the phone may fetch what is asked for there from anywhere.
 */
export function isPlatformHost(address?: string, onPhone = isNativeApp) {
  const host = hostOf(address)
  if (onPhone && host === location.host) return false
  const { siteroot, contentRoot, operatorPage, companySite, serviceOrders, sharedPage } = settings
  return [siteroot, contentRoot, operatorPage, companySite, serviceOrders, sharedPage, appState.imgPrefix].some(
    (one) => hostOf(one) === host,
  )
}

/** A whole address of the web, in which the phone reads the same host as the app; undefined for any other text. */
export const parseWebUrl = (text = '') => (/^https?:\/\//i.test(text) && hostOf(text) ? new URL(text).href : undefined)

/**
 * The portrait of somebody who writes to the user. A picture on a foreign host would tell its owner when and where it
 * is read, so a general portrait takes its place.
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
 * The fields that every request carries, in place of a caller's own fields of these names. The first three stand in the
 * request's address, and are never sent as fields.
 */
export const commonRequestFields = () => ({
  i: undefined,
  p: undefined,
  do: undefined,
  wxapp_id: siteId,
  aid: String(appState.aid).replaceAll(',', ''),
  token: readStorage('tavrel_user_token') ?? '',
  source: '3',
})
