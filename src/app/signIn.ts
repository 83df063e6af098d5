import { dropPage, back as goBack, openPage, openPages, relaunch, replacePage, topPage } from '@/platform/pageStack'
import { answerModal, showMessage } from '@/platform/prompts'
import { type Records, read, write } from '@/platform/storage'
import { homePage } from './links'
import { keepMember } from './member'
import type { MemberInfo } from './records'
import { askFor, outcomeOf, refreshMember, retryTwice } from './requests'
import { endMember, forgetMember, isSignedIn, memberStays, signInPage, takeLinked } from './session'
import { appState } from './state'
import { filled, same } from './values'

/**
 * Keeps the token of a sign-in once the server has said whose it is: that of the member who was here before, who is "back", or
 * of somebody "new". Without a token or an answer nobody is signed in, and the user is told.
 */
export async function signIn(token?: string): Promise<'back' | 'new' | undefined> {
  const ask = () => outcomeOf<MemberInfo>('&p=member&do=memberInfo', {}, { token, quiet: true })
  const member = token && (await retryTwice(ask)).done?.data
  if (!member) return void showMessage('网络请求出错')
  const isBack = same(appState.member?.mid, member.mid)
  if (appState.member && !isBack) forgetMember()
  keepMember(member)
  // Other tabs of the browser hear of this, and find the rest.
  write('tavrel_user_token', token)
  void askSettings()
  return isBack ? 'back' : 'new'
}

/**
 * Another tab of the browser has signed somebody in or out, and so here as well. Unless it is the same member, all pages close,
 * with what was typed on them; those of a guest only if they were about to sign in.
 */
export function signedElsewhere() {
  const { member: before } = appState
  const member = isSignedIn() ? filled(read('userinfo')) : undefined
  const isBack = same(before?.mid, member?.mid)
  // Open questions were meant for the member before.
  if (!isBack) while (answerModal(false));
  if (before && !isBack) endMember()
  appState.member = member
  if ((before && !isBack) || openPages.some(({ path }) => path === signInPage)) leaveSignIn(isBack)
}

/**
 * Leads on from the sign-in page: whoever is back to where they were, anybody else home. Above the home page opens what a link
 * or a code has opened the app for.
 */
export function leaveSignIn(isBack: boolean) {
  const pageAt = (path: string) => openPages.find((page) => page.path === path)
  const page = pageAt(signInPage)
  const linked = takeLinked()
  /** At a start there is nothing to go back to. */
  const wasElsewhere = openPages.length > 1 || page?.replaced.length
  // Platform rule: a guest who signs in goes home, not back to the page that had asked for it.
  if (!isBack || !wasElsewhere) relaunch(pageAt(homePage)?.url ?? homePage)
  else if (page) {
    // Whoever has registered or set another password there has come to a second one.
    const above = openPages.length - 1 - openPages.indexOf(page)
    dropPage(page)
    if (above) goBack(above)
    // Where nobody has tapped yet, a guest's view may have come meanwhile.
    const { touched, url } = topPage()!
    if (!touched) replacePage(url)
  }
  if (linked && topPage()?.path === homePage) openPage(linked)
}

/** After two accounts have become one, the server may know the member by another token. */
export function accountsMerged(token?: string) {
  if (!token || !isSignedIn()) return
  write('tavrel_user_token', token)
  void refreshMember()
}

/** How messages reach the member. */
export function askSettings() {
  write('getSetInfo', { type: 0 })
  return askFor<Records['getSetInfo']>(
    '&p=Im&do=getSetInfo',
    (settings) => write('getSetInfo', settings),
    memberStays(),
  )
}
