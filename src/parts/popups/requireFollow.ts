import { sendRequest } from '@/app/requests'
import { isYes } from '@/app/values'
import { topPage } from '@/platform/pageStack'
import { openPopup } from '@/platform/popups'
import { showMessage } from '@/platform/prompts'

/** Whether the member still has to follow the platform's official account, and how. */
export interface FollowRecord {
  status: number | string
  /** The picture of the code to scan. */
  gzimage: string
  korea?: number | string
}
declare module '@/platform/storage' {
  interface Records {
    /** The last answer for the strip that invites members to follow. */
    follow: Partial<FollowRecord>
  }
}

/** Shows the code that leads to the official account: after an invitation in the middle, else at the bottom. */
export const showFollowCode = (image?: string, invited = false) =>
  openPopup(() => import('./FollowPopup.vue'), { image, invited })

/**
 * The gate before actions for which the operator wants followers: `if (await followed('12')) publish()`. A member who
 * doesn't follow yet is shown how. The gate also stays shut if the server refuses, or the user has left the page. Only
 * a clear yes opens it; with `lenient` only a clear no keeps it shut.
 */
export async function requireFollow(type: string | number, id?: string | number, lenient = false): Promise<boolean> {
  const page = topPage()
  const { done, lost } = await sendRequest<FollowRecord>('&do=Follow', { type, id })
  if (page !== topPage()) return false
  if (lost) void showMessage('网络请求出错，请重试')
  if (!done) return false
  const { status, gzimage } = done.data
  if (lenient ? !isYes(status) : String(status) === '0') return true
  void showFollowCode(gzimage)
  return false
}
