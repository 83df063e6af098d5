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

/** False once the sign-in has expired, though `appState.member` then still says whose it was. */
export const isSignedIn = () => Boolean(readStorage('tavrel_user_token'))

/** Opens the sign-in page for a guest. Returns whether somebody is signed in already, so that the caller can go on. */
export function requireSignIn(page?: OpenPage) {
  const known = isSignedIn()
  if (!known) openSignIn(page)
  return known
}

/** How often a member has signed out, or somebody else has signed in after them. */
let memberChanges = 0

/**
 * Returns a check that the member is still the same as now. Two members may share a phone, and what one has begun is
 * neither sent nor shown for the other.
 */
export function createMemberCheck() {
  const before = memberChanges
  return () => memberChanges === before
}

/**
 * Opens the sign-in page over the page that needs a member, unless another page lies over that one by now. A page on
 * which nobody has tapped yet closes, so that going back doesn't lead to it; it opens again once the same member has
 * signed in.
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

/** Returns the address of the link that has opened the app, if its user had to sign in first, and forgets it. */
export function takeLaunchUrl() {
  const linked = readTabStorage('linkedTo')
  writeTabStorage('linkedTo')
  return linked
}

/**
 * Records that stay when a member goes: those of the platform and the city, the inviter, the page that asked for a
 * sign-in, the requests that may have got through without an answer, and when red packets were last shown here. All
 * others are removed.
 */
const stay = [
  ...['platformInfor', 'phone', 'pagelinkList', 'TextSubstitution', 'CustomerService', 'cityList'],
  ...['imgPrefix', 'imgstyle', 'listimgstyle', 'wechatOpenid'],
  ...['agencyData', 'curLoction', 'memberCityAreaid', 'locationGetTime', 'cityTimestamp'],
  ...['head_id', 'dating_head_id', 'currentPage', 'unsure', 'redPacketGetTime'],
]

/** Ends the member's session: `createMemberCheck` is false from now on for everything that they have begun. */
export function endSession() {
  memberChanges++
  appState.member = undefined
  writeTabStorage('checkStoreid')
}

/** Ends the member's session and removes their records, after a sign-out or when somebody else signs in. */
export function removeMember() {
  endSession()
  for (const key of storedKeys()) if (!stay.includes(key) && !key.startsWith('timeStamp')) removeFromStorage(key)
}

/** Signs the member out of the app, its web pages, and all tabs of a browser. The caller closes all pages. */
export function signOut() {
  // Other tabs react only to a token that is written, so this writes an empty one. An expired token is removed instead,
  // which leaves their pages open.
  writeStorage('tavrel_user_token', '')
  removeMember()
  void clearCookies()
}
