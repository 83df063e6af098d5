import { dropPage, goBack, openPage, openPages, relaunch, replacePage, topPage } from '@/platform/pageStack'
import { answerModal, showMessage } from '@/platform/prompts'
import { type Records, readStorage, writeStorage } from '@/platform/storage'
import { homePage } from './links'
import { storeMember } from './member'
import type { MemberInfo } from './records'
import { loadRecord, reloadMember, retryTwice, sendRequest } from './requests'
import { createMemberCheck, endSession, isSignedIn, removeMember, signInPage, takeLaunchUrl } from './session'
import { appState } from './state'
import { isOneOf, nonEmptyRecord } from './values'

/**
 * Keeps the token of a sign-in once the server has said whose it is. Returns "back" for the member who was here before,
 * and "new" for anybody else. Without a token or an answer nobody is signed in, and the user is told.
 */
export async function signIn(token?: string): Promise<'back' | 'new' | undefined> {
  const ask = () => sendRequest<MemberInfo>('&p=member&do=memberInfo', {}, { token, quiet: true })
  const member = token && (await retryTwice(ask)).done?.data
  if (!member) return void showMessage('网络请求出错')
  const isBack = isOneOf(appState.member?.mid, member.mid)
  if (appState.member && !isBack) removeMember()
  storeMember(member)
  // The token is written after the member's record: other tabs of the browser react to it, and read the record then.
  writeStorage('tavrel_user_token', token)
  void loadChatSettings()
  return isBack ? 'back' : 'new'
}

/**
 * Follows a sign-in or a sign-out in another tab of the browser. If that changes the member, all pages close, with what
 * was typed on them. The pages of a guest close only if the sign-in page is among them.
 */
export function followOtherTabs() {
  const { member: before } = appState
  const member = isSignedIn() ? nonEmptyRecord(readStorage('userinfo')) : undefined
  const isBack = isOneOf(before?.mid, member?.mid)
  // Open dialogs were meant for the former member.
  if (!isBack) while (answerModal(false));
  if (before && !isBack) endSession()
  appState.member = member
  if ((before && !isBack) || openPages.some(({ path }) => path === signInPage)) leaveSignInPage(isBack)
}

/**
 * Leads on from the sign-in page: a member who has signed in again goes back to where they were, anybody else goes
 * home. If a link or a code has opened the app, its page opens above the home page.
 */
export function leaveSignInPage(isBack: boolean) {
  const pageAt = (path: string) => openPages.find((page) => page.path === path)
  const page = pageAt(signInPage)
  const linked = takeLaunchUrl()
  /** False when the app has begun with the sign-in page, so that there is nothing to go back to. */
  const wasElsewhere = openPages.length > 1 || page?.replaced.length
  // Platform rule: a guest who signs in goes home, not back to the page that had asked for it.
  if (!isBack || !wasElsewhere) relaunch(pageAt(homePage)?.url ?? homePage)
  else if (page) {
    // Registering and setting a new password lead to a second sign-in page: all above the first one closes.
    const above = openPages.length - 1 - openPages.indexOf(page)
    dropPage(page)
    if (above) goBack(above)
    // A page that nobody has tapped may have loaded for a guest meanwhile, so it is loaded again.
    const { touched, url } = topPage()!
    if (!touched) replacePage(url)
  }
  if (linked && topPage()?.path === homePage) openPage(linked)
}

/** After two accounts have become one, the server may know the member by another token. */
export function storeMergedToken(token?: string) {
  if (!token || !isSignedIn()) return
  writeStorage('tavrel_user_token', token)
  void reloadMember()
}

/** Asks the server for the member's chat settings. */
export function loadChatSettings() {
  writeStorage('getSetInfo', { type: 0 })
  return loadRecord<Records['getSetInfo']>(
    '&p=Im&do=getSetInfo',
    (settings) => writeStorage('getSetInfo', settings),
    createMemberCheck(),
  )
}
