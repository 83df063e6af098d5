import { sendRequest } from '@/app/requests'
import { isYes } from '@/app/values'
import { topPage } from '@/platform/pageStack'
import { openPopup } from '@/platform/popups'
import { showAlert } from '@/platform/prompts'

/** The server's answer to whether the member must follow the platform's official account first. */
export interface FollowRecord {
  /** 0: the member can go on, 1: the member must follow the account first. */
  status: number | string
  /** The URL of the account's QR code. */
  gzimage: string
  korea?: number | string
}
declare module '@/platform/storage' {
  interface Records {
    /** The last response for `FollowBanner`. */
    follow: Partial<FollowRecord>
  }
}

/**
 * Shows the QR code of the official account. With `invited`, the code appears in the centre of the page, otherwise at
 * the bottom.
 */
export const showFollowCode = (image?: string, invited = false) =>
  openPopup(() => import('./FollowPopup.vue'), { image, invited })

/**
 * Use this before actions that the operator allows only to followers of the official account: `if (await
 * requireFollow('12')) publish()`. Members who don't follow the account see its QR code.
 *
 * The result is also false if the request fails or the user has left the page. By default, only status 0 returns true.
 * With `lenient`, every status except 1 does.
 */
export async function requireFollow(type: string | number, id?: string | number, lenient = false): Promise<boolean> {
  const page = topPage()
  const { done, lost } = await sendRequest<FollowRecord>('&do=Follow', { type, id })
  if (page !== topPage()) return false
  if (lost) void showAlert('网络请求出错，请重试')
  if (!done) return false
  const { status, gzimage } = done.data
  if (lenient ? !isYes(status) : String(status) === '0') return true
  void showFollowCode(gzimage)
  return false
}
