import { dropPage, back as goBack, openPage, openPages, relaunch, replacePage, topPage } from '@/platform/pages'
import { untilCalledOff } from '@/platform/popups'
import { answerModal, showMessage } from '@/platform/prompts'
import { type Records, read, write, writeHere } from '@/platform/storage'
import { homePage } from './links'
import { keepMember } from './member'
import { askFor, askWho } from './service'
import { forgetMember, isSignedIn, isTheirs, keepPages, memberStays, signInPage, takeLinked } from './session'
import { appState } from './state'
import { same } from './values'

/** Ends when the server has said who has signed in. */
let known = Promise.resolve()

/** Keeps the token of a sign-in. Says whether there was one: without it nobody is signed in, and the user is told. */
export function signIn(token?: string) {
  if (!token) {
    void showMessage('网络请求出错')
    return false
  }
  forgetMember()
  write('tavrel_user_token', token)
  // The app may have been loaded anew since.
  appState.former ??= read('former')
  known = meetMember()
  return true
}

/** Asks who has signed in. A guest's pages go on for them, and those of a member who was here before. */
async function meetMember() {
  await askMember()
  const { former, member } = appState
  if (!former || same(former.mid, member?.mid)) keepPages()
  else writeHere('checkStoreid')
}

/**
 * Whether the newest sign-in was that of the member who was signed in before; missing where nobody was, or where the user
 * doesn't wait for a server that won't say.
 */
export async function isBack() {
  const { former } = appState
  return former && (await untilCalledOff(known)) ? same(former.mid, appState.member?.mid) : undefined
}

/**
 * Another tab of the browser has signed somebody in or out, and so here as well. Unless it is the same member, all pages close,
 * with what was typed on them; those of a guest only if they were about to sign in.
 */
export async function signedElsewhere() {
  // What one member was asked the next must not answer.
  while (answerModal(false));
  appState.former = appState.member ?? appState.former
  appState.member = undefined
  known = meetMember()
  if (appState.former || openPages.some(({ path }) => path === signInPage)) await leadOn()
  if (!isSignedIn()) appState.former = undefined
}

/**
 * Leads on from the sign-in page: the same member to where they were, anybody else home. Above the home page opens what a link or
 * a code has opened the app for.
 */
export async function leadOn() {
  const pageAt = (path: string) => openPages.find((page) => page.path === path)
  const page = pageAt(signInPage)
  /** At a start there is nothing to go back to, and nobody waits. */
  const wasHere = appState.former && (openPages.some((one) => one !== page) || page?.replaced.length)
  const back = wasHere && (await isBack())
  // Nobody's work closes before that is known, nor what somebody else has begun since.
  if (wasHere && back === undefined)
    return void known.then(
      async () => ((await isBack()) || topPage() === page || !openPages.every(isTheirs)) && leadOn(),
    )
  const linked = takeLinked()
  if (!back) relaunch(pageAt(homePage)?.url ?? homePage)
  else if (page) {
    // Whoever has registered or set another password there has come to a second one.
    const above = openPages.length - 1 - openPages.indexOf(page)
    dropPage(page)
    if (above) goBack(above)
    // Where nobody has tapped yet, a guest's view may have come meanwhile.
    const { taps, url } = topPage()!
    if (!taps) replacePage(url)
  }
  if (linked && topPage()?.path === homePage) openPage(linked)
}

/** After two accounts have become one, the server may know the member by another token. Nobody is signed in by it anew. */
export function accountsMerged(token?: string) {
  if (!token || !isSignedIn()) return
  write('tavrel_user_token', token)
  keepPages()
  keepMember()
  void askMember()
}

/** Asks who the member is, and how messages reach them. */
export async function askMember() {
  write('getSetInfo', { type: 0 })
  void askFor<Records['getSetInfo']>('&p=Im&do=getSetInfo', (settings) => write('getSetInfo', settings), memberStays())
  await askWho()
}
