import { isPhone } from '@/platform/device'
import { urlEncode } from '@/platform/query'
import { read } from '@/platform/storage'
import { settings } from '@/settings'
import { appState } from './state'

/** Which site of the server this app shows. Some records in storage carry it in their key. */
export const siteId = '1'

const root = `${settings.siteroot}/addons/tavrel_murvale`
/** Before the file name of a platform picture. */
export const imageRoot = `${root}/h5//resource/image/`

/** The host that an address leads to; empty, where it is none. Relative ones are the server's. */
export function hostOf(address = '') {
  try {
    return new URL(address, settings.contentRoot).host
  } catch {
    return ''
  }
}

/**
 * Whether an address is on a host of the platform's own: its server's, its pictures', or one that the build names. On phones
 * the app itself stands on none: what is asked for there the phone may fetch from anywhere.
 */
export function isOwn(address?: string, onPhone = isPhone) {
  const host = hostOf(address)
  if (onPhone && host === location.host) return false
  const { siteroot, contentRoot, operatorPage, companySite, serviceOrders, sharedPage } = settings
  return [siteroot, contentRoot, operatorPage, companySite, serviceOrders, sharedPage, appState.imgPrefix].some(
    (one) => hostOf(one) === host,
  )
}

/** A whole address of the web, written so that a phone finds no other host in it than the app; nothing for any other text. */
export const webAddress = (text = '') => (/^https?:\/\//i.test(text) && hostOf(text) ? new URL(text).href : undefined)

/** The portrait of somebody who writes to the user. One that lies elsewhere would tell its owner when and where it is read. */
export const portrait = (address?: string) =>
  isOwn(address) || /\.qlogo\.cn$/.test(hostOf(address)) ? address : `${imageRoot}nLogin.png`

export function transformUrl(action: string) {
  const inviter = action.includes('&p=dating') ? `&${urlEncode({ dating_head_id: read('dating_head_id') ?? '' })}` : ''
  return `${root}/core/common/uniapp.php?i=${siteId}${action}${inviter}`
}

/** What every request carries; a caller's own fields of these names don't count. What the address says no field says anew. */
export const CommonRequestFields = () => ({
  i: undefined,
  p: undefined,
  do: undefined,
  wxapp_id: siteId,
  aid: String(appState.aid).replaceAll(',', ''),
  token: read('tavrel_user_token') ?? '',
  source: '3',
})
