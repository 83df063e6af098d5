import { dropPage, type OpenPage, openPage, topPage } from '@/platform/pages'
import { showError } from '@/platform/prompts'
import { type Records, read, write } from '@/platform/storage'
import { homePage } from './links'
import { forgetMember, keepMember } from './member'
import { askFor, askWho } from './service'

export const signInPage = 'pages/mainPages/login/login'

export const isSignedIn = () => Boolean(read('tavrel_user_token'))

/** Has a guest sign in first. Says whether somebody is signed in already, so that what needs it can go on. */
export function requireSignIn(asker?: OpenPage) {
  const known = isSignedIn()
  if (!known) openSignIn(asker)
  return known
}

/** How often somebody had tapped on a page when it last led to the sign-in page. */
const ledAt = new WeakMap<OpenPage, number>()

/** Whether what is missing on a page may be there for members: it has led a guest to the sign-in page. */
export const isForMembers = (page: OpenPage) => ledAt.has(page) && !isSignedIn()

/**
 * Opens the sign-in page, and remembers the page that wants it. Going back always leads to where the user was: a page that
 * asks before anybody has used it, as its `asker`, can't be without a sign-in, and goes. Whoever has come back is led there
 * again by a tap, but by nothing that a page does `byItself`.
 */
export function openSignIn(asker?: OpenPage, byItself = false) {
  const top = topPage()
  if (top && top.path !== signInPage) {
    const hasMovedOn = asker && asker !== top
    if (hasMovedOn || (byItself && ledAt.get(top) === top.taps)) return
    ledAt.set(top, top.taps)
    write('currentPage', { route: top.path, options: top.options })
  }
  if (top?.path !== signInPage) openPage(signInPage)
  if (asker && !asker.taps && asker.path !== homePage) dropPage(asker)
}

/** Keeps the token of a sign-in. Says whether there was one: without it nobody is signed in, and the user is told. */
export function signIn(token?: string) {
  if (!token) {
    void showError('网络请求出错')
    return false
  }
  forgetMember()
  write('tavrel_user_token', token)
  askMember()
  return true
}

/** After two accounts have become one, the server may know the member by another token. */
export function accountsMerged(token?: string) {
  if (!token) return
  write('tavrel_user_token', token)
  keepMember()
  askMember()
}

/** Asks who the member is, and how messages reach them. */
export function askMember() {
  const token = read('tavrel_user_token')
  write('getSetInfo', { type: 0 })
  void askFor<Records['getSetInfo']>(
    '&p=Im&do=getSetInfo',
    (settings) => write('getSetInfo', settings),
    () => read('tavrel_user_token') === token,
  )
  askWho()
}
