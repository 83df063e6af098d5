import { dropPage, goBack, openPage, openPages, relaunch, replacePage, topPage } from '@/platform/pageStack'
import { answerModal, showAlert } from '@/platform/prompts'
import { type Records, readStorage, writeStorage } from '@/platform/storage'
import { homePage } from './links'
import { storeMember } from './member'
import type { MemberInfo } from './records'
import { loadRecord, reloadMember, retryTwice, sendRequest } from './requests'
import { createMemberCheck, endSession, isSignedIn, removeMember, signInPage, takeLaunchUrl } from './session'
import { appState } from './state'
import { isOneOf, nonEmptyRecord } from './values'

/**
 * Stores the token of a sign-in after the server has sent the member's record. Returns "back" if the same member signs
 * in again, otherwise "new". If the token or the record is missing, nobody is signed in, and the user is told.
 */
export async function signInWithToken(token?: string): Promise<'back' | 'new' | undefined> {
  const ask = () => sendRequest<MemberInfo>('&p=member&do=memberInfo', {}, { token, quiet: true })
  const member = token && (await retryTwice(ask)).done?.data
  if (!member) return void showAlert('网络请求出错')
  const isBack = isOneOf(appState.member?.mid, member.mid)
  if (appState.member && !isBack) removeMember()
  storeMember(member)
  // Write the token after the member's record. Other browser tabs react to the token, and then read the record.
  writeStorage('tavrel_user_token', token)
  void loadChatSettings()
  return isBack ? 'back' : 'new'
}

/**
 * Follows a sign-in or a sign-out in another browser tab. If the member has changed, all pages close, and typed text is
 * lost. If a guest has signed in, pages close only if the sign-in page is open.
 */
export function followOtherTabs() {
  const { member: before } = appState
  const member = isSignedIn() ? nonEmptyRecord(readStorage('userinfo')) : undefined
  const isBack = isOneOf(before?.mid, member?.mid)
  // Dismiss open dialogs: they were meant for the former member.
  if (!isBack) while (answerModal(false));
  if (before && !isBack) endSession()
  appState.member = member
  if ((before && !isBack) || openPages.some(({ path }) => path === signInPage)) leaveSignInPage(isBack)
}

/**
 * Opens the next page after a sign-in. A member who has signed in again returns to the previous page. Anybody else goes
 * to the home page. If a link or a QR code has opened the app, its page opens above the home page.
 */
export function leaveSignInPage(isBack: boolean) {
  const pageAt = (path: string) => openPages.find((page) => page.path === path)
  const page = pageAt(signInPage)
  const linked = takeLaunchUrl()
  /** False if the app has started with the sign-in page: there is no page to return to. */
  const wasElsewhere = openPages.length > 1 || page?.replaced.length
  // Platform rule: a guest who signs in goes to the home page, not back to the page that required the sign-in.
  if (!isBack || !wasElsewhere) relaunch(pageAt(homePage)?.url ?? homePage)
  else if (page) {
    // Registering or changing the password opens a second sign-in page. Close all pages above the first one.
    const above = openPages.length - 1 - openPages.indexOf(page)
    dropPage(page)
    if (above) goBack(above)
    // A page that the user hasn't tapped may have loaded as for a guest, so load it again.
    const { touched, url } = topPage()!
    if (!touched) replacePage(url)
  }
  if (linked && topPage()?.path === homePage) openPage(linked)
}

/** After two accounts have been merged, the server may send a new token for the member. */
export function storeMergedToken(token?: string) {
  if (!token || !isSignedIn()) return
  writeStorage('tavrel_user_token', token)
  void reloadMember()
}

export function loadChatSettings() {
  writeStorage('getSetInfo', { type: 0 })
  return loadRecord<Records['getSetInfo']>(
    '&p=Im&do=getSetInfo',
    (settings) => writeStorage('getSetInfo', settings),
    createMemberCheck(),
  )
}
