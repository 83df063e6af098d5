import { clearCookies } from '@/platform/device'
import { remove, storedKeys, write } from '@/platform/storage'
import type { MemberInfo } from './records'
import { appState } from './state'

/**
 * Records that stay when a member signs out: the platform's, the city's, the inviter, and the page that wants a sign-in.
 * All others count as the member's.
 */
const stay = [
  ...['platformInfor', 'phone', 'pagelinkList', 'TextSubstitution', 'CustomerService', 'cityList'],
  ...['imgPrefix', 'imgstyle', 'listimgstyle', 'wechatOpenid'],
  ...['agencyData', 'curLoction', 'memberCityAreaid', 'locationGetTime', 'cityTimestamp'],
  ...['head_id', 'dating_head_id', 'currentPage'],
]

/** Keeps what the server says of the member, for every page and for the next launch. */
export function keepMember(member?: MemberInfo) {
  write('userinfo', member)
  appState.member = member
}

export const holdsCard = () => Number(appState.member?.halfcardflag) > 0
/** Whoever isn't signed in is told by the pages that follow. */
export const holdsNoCard = () => String(appState.member?.halfcardflag) === '0'

/** Forgets the token, and whatever pages have kept of its member. */
export function forgetMember() {
  for (const key of storedKeys()) if (!stay.includes(key)) remove(key)
  appState.member = undefined
}

/** Signs the member out of the app, and of the web pages in it. */
export function signOut() {
  forgetMember()
  void clearCookies()
}
