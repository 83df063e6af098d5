import { clearCookies } from '@/platform/device'
import { dropPage, linkedTo, type OpenPage, openPage, topPage } from '@/platform/pageStack'
import { read, readHere, remove, storedKeys, write, writeHere } from '@/platform/storage'
import { homePage } from './links'
import { appState } from './state'

export const signInPage = 'pages/mainPages/login/login'

/** A sign-in may run out: `appState.member` then still says whose it was. */
export const isSignedIn = () => Boolean(read('tavrel_user_token'))

/** Has a guest sign in first. Says whether somebody is signed in already, so that what needs it can go on. */
export function requireSignIn(page?: OpenPage) {
  const known = isSignedIn()
  if (!known) openSignIn(page)
  return known
}

/** How often a member has signed out, or somebody else has signed in after them. */
let memberChanges = 0

/**
 * Tells, also after a wait, whether nobody else is here than when it began: two members may share a phone, and what one has begun
 * is neither sent nor shown for the other.
 */
export function memberStays() {
  const before = memberChanges
  return () => memberChanges === before
}

/**
 * Opens the sign-in page over the page that needs a member, unless another one lies over that by now. Going back leads to where
 * the user was: a page on which nobody has tapped yet closes behind the sign-in, and opens again for the same member.
 */
export function openSignIn(page?: OpenPage) {
  const top = topPage()
  if (top && top.path !== signInPage) {
    if (page && page !== top) return
    write('currentPage', { route: top.path, options: top.options })
    writeHere('linkedTo', linkedTo())
  }
  if (top?.path !== signInPage) openPage(signInPage)
  if (page && !page.touched && ![homePage, signInPage].includes(page.path)) {
    dropPage(page)
    topPage()!.replaced = [page.url]
  }
}

/** The address for which a link has opened the app, when somebody had to sign in there. Asked once more, there is none. */
export function takeLinked() {
  const linked = readHere('linkedTo')
  writeHere('linkedTo')
  return linked
}

/**
 * Records that stay when a member goes: the platform's, the city's, the inviter, the page that wants a sign-in, what a member who
 * comes back may have sent already, and when the device has last seen red packets and an advert. All others are the member's.
 */
const stay = [
  ...['platformInfor', 'phone', 'pagelinkList', 'TextSubstitution', 'CustomerService', 'cityList'],
  ...['imgPrefix', 'imgstyle', 'listimgstyle', 'wechatOpenid'],
  ...['agencyData', 'curLoction', 'memberCityAreaid', 'locationGetTime', 'cityTimestamp'],
  ...['head_id', 'dating_head_id', 'currentPage', 'unsure', 'redPacketGetTime'],
]

/** Ends what the member has begun. */
export function endMember() {
  memberChanges++
  appState.member = undefined
  writeHere('checkStoreid')
}

/** The same where they have signed out, or somebody else signs in here: nothing of theirs stays. */
export function forgetMember() {
  endMember()
  for (const key of storedKeys()) if (!stay.includes(key) && !key.startsWith('timeStamp')) remove(key)
}

/** Signs the member out of the app, in all tabs of a browser, and of the web pages in it. The caller closes all pages. */
export function signOut() {
  // Other tabs react to a written token alone. One that has run out is just removed, so that their pages stay open.
  write('tavrel_user_token', '')
  forgetMember()
  void clearCookies()
}
