import { clearCookies } from '@/platform/device'
import { dropPage, holdsTyped, type OpenPage, openPage, openPages, relaunch, topPage } from '@/platform/pages'
import { showError, whileLoading } from '@/platform/prompts'
import { type RecordKey, type Records, read, remove, storedKeys, write } from '@/platform/storage'
import { homePage } from './links'
import { keepMember } from './member'
import { askFor, askWho } from './service'
import { appState } from './state'
import { type Id, same } from './values'

export const signInPage = 'pages/mainPages/login/login'

export const isSignedIn = () => Boolean(read('tavrel_user_token'))

/** Has a guest sign in first. Says whether somebody is signed in already, so that what needs it can go on. */
export function requireSignIn(asker?: OpenPage) {
  const known = isSignedIn()
  if (!known) openSignIn(asker)
  return known
}

/** Pages that have asked for a sign-in. */
const askers = new WeakSet<OpenPage>()

/** Whether what is missing on a page may be there for members. */
export const isForMembers = (page: OpenPage) => askers.has(page) && !isSignedIn()

/**
 * Opens the sign-in page, and remembers the page that wants it. Going back always leads to where the user was: a page that
 * asks before anybody has used it, as its `asker`, can't be without a sign-in, and goes. One that was covered leads there
 * by a new tap, but by nothing that it does `byItself`.
 */
export function openSignIn(asker?: OpenPage, byItself = false) {
  const top = topPage()
  if (top && top.path !== signInPage) {
    if (asker && asker !== top) return
    askers.add(top)
    if (byItself && top.tapsBefore === top.taps) return
    write('currentPage', { route: top.path, options: top.options })
  }
  if (top?.path !== signInPage) openPage(signInPage)
  if (asker && !asker.taps && ![homePage, signInPage].includes(asker.path)) dropPage(asker)
}

/** A member who was signed in, and what pages that are still open have kept for them. */
interface Former {
  mid?: Id
  records: Map<RecordKey, unknown>
}
/** The last one, and the one before the newest sign-in. */
let former: Former | undefined
let before: Former | undefined
/** Ends when the server has said who has signed in. */
let known = Promise.resolve()

/** Keeps the token of a sign-in. Says whether there was one: without it nobody is signed in, and the user is told. */
export function signIn(token?: string) {
  if (!token) {
    void showError('网络请求出错')
    return false
  }
  forgetMember()
  write('tavrel_user_token', token)
  ;[before, former] = [former, undefined]
  known = askMember()
  return true
}

/** Whether the newest sign-in was that of the member who was signed in before; missing where nobody was. */
export async function isBack() {
  if (!before) return undefined
  await whileLoading('', () => known)
  return same(before.mid, appState.member?.mid)
}

/**
 * Leads on from the sign-in page: home, which opens with what it was opened for. Only a form in which the same member had
 * to sign in again lies open as it was.
 */
export async function leadOn() {
  const pageAt = (path: string) => openPages.find((page) => page.path === path)
  const page = pageAt(signInPage)!
  const holdsForm = openPages.some((one) => one !== page && (one.formRows || holdsTyped(one)))
  if (holdsForm && (await isBack())) {
    for (const [key, value] of before!.records) if (read(key) === undefined) write(key, value as never)
    dropPage(page)
  } else relaunch(pageAt(homePage)?.url ?? homePage)
}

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

/** Forgets the token, and whatever pages have kept of its member. */
export function forgetMember() {
  const keys = storedKeys().filter((key) => !stay.includes(key))
  if (appState.member) former = { mid: appState.member.mid, records: new Map(keys.map((key) => [key, read(key)])) }
  for (const key of keys) remove(key)
  appState.member = undefined
}

/** Signs the member out of the app, and of the web pages in it. The caller closes all pages. */
export function signOut() {
  forgetMember()
  former = undefined
  void clearCookies()
}

/** After two accounts have become one, the server may know the member by another token. */
export function accountsMerged(token?: string) {
  if (!token) return
  write('tavrel_user_token', token)
  keepMember()
  void askMember()
}

/** Asks who the member is, and how messages reach them. */
export async function askMember() {
  const token = read('tavrel_user_token')
  write('getSetInfo', { type: 0 })
  void askFor<Records['getSetInfo']>(
    '&p=Im&do=getSetInfo',
    (settings) => write('getSetInfo', settings),
    () => read('tavrel_user_token') === token,
  )
  await askWho()
}
