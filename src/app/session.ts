import { clearCookies } from '@/platform/device'
import { dropPage, linkedTo, type OpenPage, openPage, openPages, topPage } from '@/platform/pages'
import { read, readHere, remove, storedKeys, write, writeHere } from '@/platform/storage'
import { homePage } from './links'
import type { Sent } from './service'
import { appState } from './state'
import { same } from './values'

export const signInPage = 'pages/mainPages/login/login'

export const isSignedIn = () => Boolean(read('tavrel_user_token'))

/** Has a guest sign in first. Says whether somebody is signed in already, so that what needs it can go on. */
export function requireSignIn(asker?: OpenPage) {
  const known = isSignedIn()
  if (!known) openSignIn(asker)
  return known
}

/**
 * The server wants a member: the sign-in page opens for whoever has tapped for it, and for guests of a page that needs one. Who
 * has come back from there without signing in isn't led there again before their next tap. Whose sign-in `hasRunOut` may go on as
 * a guest.
 */
export function memberWanted({ asker, atStart, awaited, token }: Sent, hasRunOut = false) {
  // Guests may have it, too: it is asked for again by itself.
  if (asker && hasRunOut && token) asker.unanswered++
  else if (asker) asker.forMembers = true
  if (asker && asker.ledAt === asker.taps) return
  if (hasRunOut ? atStart || (awaited && asker?.taps) : awaited) openSignIn(asker)
}

/** The address for which a link has opened the app, when somebody had to sign in there. Asked once more, there is none. */
export function takeLinked() {
  const linked = readHere('linkedTo')
  writeHere('linkedTo')
  return linked
}

/**
 * Opens the sign-in page. Going back from there leads to where the user was. The `asker` is the page that can't go on without
 * a member: if nobody has tapped on it yet, it closes, since there is nothing to go back to, and opens again for the same member.
 * If another page lies over it by now, nothing opens.
 */
function openSignIn(asker?: OpenPage) {
  const top = topPage()
  if (top && top.path !== signInPage) {
    if (asker && asker !== top) return
    if (asker) asker.ledAt = asker.taps
    write('currentPage', { route: top.path, options: top.options })
    writeHere('linkedTo', linkedTo())
  }
  if (top?.path !== signInPage) openPage(signInPage)
  if (asker && !asker.taps && ![homePage, signInPage].includes(asker.path)) {
    dropPage(asker)
    topPage()!.replaced = [asker.url]
  }
}

/** Tells, also after a wait, whether the same member is still signed in, or still nobody. */
export function memberStays() {
  const token = read('tavrel_user_token')
  return () => read('tavrel_user_token') === token
}

/** Whether a page works for whoever is signed in now; the first time that this is asked it begins to. */
export function isTheirs(page: OpenPage) {
  const token = read('tavrel_user_token')
  page.user ||= token
  return !token || page.user === token
}

/** The open pages go on for whoever is signed in now. */
export function keepPages() {
  for (const page of openPages) Object.assign(page, { user: read('tavrel_user_token'), forMembers: false })
}

/**
 * Records that stay when a member signs out: the platform's, the city's, the inviter, the page that wants a sign-in, what a
 * member who comes back may have sent already, and when the device has last seen red packets and an advert. All others count as
 * the member's.
 */
const stay = [
  ...['platformInfor', 'phone', 'pagelinkList', 'TextSubstitution', 'CustomerService', 'cityList'],
  ...['imgPrefix', 'imgstyle', 'listimgstyle', 'wechatOpenid'],
  ...['agencyData', 'curLoction', 'memberCityAreaid', 'locationGetTime', 'cityTimestamp'],
  ...['head_id', 'dating_head_id', 'currentPage', 'unsure', 'redPacketGetTime', 'former'],
]

/** Forgets the member: the token, and all records but those above. `keepMember` gives these back once the same one is here again. */
export function forgetMember() {
  remove('tavrel_user_token')
  const keys = storedKeys().filter((key) => !stay.includes(key) && !key.startsWith('timeStamp'))
  if (appState.member) {
    appState.former = appState.member
    const { mid } = appState.member
    const kept = read('former')
    // Another tab of the browser may have heard of it first.
    const records = same(kept?.mid, mid) ? kept?.records : {}
    const own = Object.fromEntries(keys.map((key) => [key, read(key)]))
    write('former', { mid, records: { ...records, ...own } })
  }
  for (const key of keys) remove(key)
  appState.member = undefined
}

/** Signs the member out of the app, in all tabs of a browser, and of the web pages in it. The caller closes all pages. */
export function signOut() {
  // Other tabs hear of what is written, not of what is removed: a sign-in that has run out leaves their forms open.
  write('tavrel_user_token', '')
  appState.member = appState.former = undefined
  forgetMember()
  remove('former')
  writeHere('checkStoreid')
  void clearCookies()
}
