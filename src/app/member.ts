import { clearCookies } from '@/platform/device'
import { remove, storedKeys } from '@/platform/storage'

/**
 * Records that stay when a member signs out: the platform's, the city's, the inviter, and the page that wants a sign-in.
 * All others count as the member's.
 */
const stay = [
  ...['platformInfor', 'phone', 'pagelinkList', 'TextSubstitution', 'CustomerService', 'cityList'],
  ...['imgPrefix', 'imgstyle', 'listimgstyle', 'wechatOpenid'],
  ...['agencyData', 'curLoction', 'memberCityAreaid', 'locationGetTime'],
  ...['head_id', 'dating_head_id', 'currentPage'],
]

/** Forgets the token, and whatever pages have kept of its member. */
export function forgetMember() {
  for (const key of storedKeys()) if (!stay.includes(key)) remove(key)
}

/** Signs the member out of the app, and of the web pages in it. */
export function signOut() {
  forgetMember()
  void clearCookies()
}
