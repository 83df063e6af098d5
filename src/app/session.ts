import { clearCookies } from '@/platform/device'
import { dropPage, launchPageUrl, type OpenPage, openPage, topPage } from '@/platform/pageStack'
import {
  readStorage,
  readTabStorage,
  removeFromStorage,
  storedKeys,
  writeStorage,
  writeTabStorage,
} from '@/platform/storage'
import { homePage } from './links'
import { appState } from './state'

export const signInPage = 'pages/mainPages/login/login'

/** False after the sign-in has expired. `appState.member` still holds the member then. */
export const isSignedIn = () => Boolean(readStorage('tavrel_user_token'))

export function requireSignIn(page?: OpenPage) {
  const known = isSignedIn()
  if (!known) openSignIn(page)
  return known
}

/** Counts how often a member has signed out, or another member has signed in. */
let memberChanges = 0

/**
 * Returns a function that tells whether the member is still the same. Two members may share a phone, and a request of
 * one member must not be sent or shown for the other.
 */
export function createMemberCheck() {
  const before = memberChanges
  return () => memberChanges === before
}

/**
 * Opens the sign-in page over `page`, unless another page already covers it. If the user hasn't tapped on `page` yet,
 * `page` closes, so that going back skips it. It opens again after the same member has signed in.
 */
export function openSignIn(page?: OpenPage) {
  const top = topPage()
  if (top && top.path !== signInPage) {
    if (page && page !== top) return
    writeStorage('currentPage', { route: top.path, options: top.options })
    writeTabStorage('linkedTo', launchPageUrl())
  }
  if (top?.path !== signInPage) openPage(signInPage)
  if (page && !page.touched && ![homePage, signInPage].includes(page.path)) {
    dropPage(page)
    topPage()!.replaced = [page.url]
  }
}

/**
 * Returns the address of the link that has opened the app, if the user had to sign in first. The next call returns
 * nothing.
 */
export function takeLaunchUrl() {
  const linked = readTabStorage('linkedTo')
  writeTabStorage('linkedTo')
  return linked
}

/** All other records belong to the member. */
const keysKeptAfterSignOut = [
  ...['platformInfor', 'phone', 'pagelinkList', 'TextSubstitution', 'CustomerService', 'cityList'],
  ...['imgPrefix', 'imgstyle', 'listimgstyle', 'wechatOpenid'],
  ...['agencyData', 'curLoction', 'memberCityAreaid', 'locationGetTime', 'cityTimestamp'],
  ...['head_id', 'dating_head_id', 'currentPage', 'unsure', 'redPacketGetTime'],
]

/** After this call, all earlier functions from `createMemberCheck` return false. */
export function endSession() {
  memberChanges++
  appState.member = undefined
  writeTabStorage('checkStoreid')
}

/** Ends the session and removes the member's records, after a sign-out or when another member signs in. */
export function removeMember() {
  endSession()
  for (const key of storedKeys())
    if (!keysKeptAfterSignOut.includes(key) && !key.startsWith('timeStamp')) removeFromStorage(key)
}

/** Signs the member out in the app, its web pages and all browser tabs. The caller closes all pages. */
export function signOut() {
  // Write an empty token instead of removing it: other browser tabs react only to a written token.
  writeStorage('tavrel_user_token', '')
  removeMember()
  void clearCookies()
}
