import { type Fields, postForm, waitBeforeRetry } from '@/platform/http'
import { log } from '@/platform/log'
import { type OpenPage, openPages, topPage } from '@/platform/pageStack'
import { prompts, showMessage, showToast } from '@/platform/prompts'
import { readStorage, removeFromStorage } from '@/platform/storage'
import { storeMember } from './member'
import type { MemberInfo } from './records'
import { showRefusal } from './refusals'
import { createMemberCheck, isSignedIn, openSignIn } from './session'
import { actionUrl, commonRequestFields } from './site'
import { isYes, nonEmptyRecord } from './values'

/** What the server answers to every action. Numbers may come as text, but `errno` counts only as a number. */
// biome-ignore lint/suspicious/noExplicitAny: each caller names the data that it reads
export interface ReplyEnvelope<T = any> {
  errno: number
  message?: string
  data: T
  url?: string
  relogin?: number | string
  tocard?: number | string
  toopen?: number | string
  toperson?: number | string
  mergeflag?: unknown
}

/** The outcome of a request: one of these fields, or none if a refusal has opened another page or somebody else has signed in. */
export interface Outcome<T> {
  done?: ReplyEnvelope<T>
  /** Unless the request was quiet, its user has read why, and closed the message. */
  refused?: ReplyEnvelope
  lost?: Lost
  /** The server answers only members, and nobody is signed in. */
  forMembers?: true
}

/** No answer came, or none that can be read: the server may have done what it was asked for. The user doesn't know yet. */
interface Lost {
  /** An answer came, but can't be read. */
  broken: boolean
  /** Tells the user, unless the request was quiet: that the network failed or, where the page `asksAnew`, to look there. */
  showMessage: (asksAnew?: boolean) => unknown
  /** Called by a page that has found out that the request arrived: repeating it then asks the user nothing. */
  markReceived?: () => void
}

interface Asking {
  /** The page that asks, else the one on top. A refusal leads elsewhere only while it is on top. */
  page?: OpenPage
  /** Nobody waits for the answer: it shows no message and opens no page. */
  quiet?: boolean
  /** The token of a sign-in that isn't stored yet. */
  token?: string
  answered?: OnResponse
}

/** Called as soon as an answer is there: the app may be closed before the user has closed its message. */
export type OnResponse = (isDone: boolean) => unknown

/**
 * Posts an action of the server, "&do=<Action>" or "&p=<module>&do=<action>", and says what became of it. Pages call it as
 * `usePage().outcome`.
 */
export async function sendRequest<T>(action: string, fields?: Fields, asking?: Asking): Promise<Outcome<T>> {
  const outcome = await sendAndSort<T>(action, fields, asking)
  if ((outcome.done || outcome.lost) && changesMember.test(action)) void reloadMember()
  return outcome
}

/** Like `sendRequest`, for callers that go on only after a success. Otherwise the result is undefined, and the user has been told. */
export async function postAction<T>(action: string, fields?: Fields) {
  const { done, lost } = await sendRequest<T>(action, fields)
  lost?.showMessage()
  return done
}

async function sendAndSort<T>(action: string, fields: Fields = {}, asking: Asking = {}): Promise<Outcome<T>> {
  const { page = topPage(), quiet = false, token = readStorage('tavrel_user_token') ?? '', answered } = asking
  const stays = createMemberCheck()
  const atStart = openPages.length === 0
  // A request sent before any page was open belongs to the first page.
  const onTop = () => (page ? page === topPage() : openPages.length < 2)
  const whole = { ...fields, ...commonRequestFields(), token }
  const reply = await postForm(actionUrl(action), whole).catch(() => undefined)
  if (!stays()) return {}
  const hint = (text: string) => onTop() && showToast(text)
  const lost = (broken: boolean, usual: () => unknown): Outcome<T> => ({
    lost: {
      broken,
      showMessage: (asksAnew) => !quiet && (asksAnew ? hint('没有收到结果，请先看看是否成功') : usual()),
    },
  })
  if (!reply) {
    log(actionName(action), 'got no answer')
    return lost(false, () => hint('网络请求出错，请重试'))
  }
  const envelope = reply.data as ReplyEnvelope<T>
  if (reply.statusCode !== 200 || typeof envelope !== 'object' || Array.isArray(envelope)) {
    log(actionName(action), 'got an unreadable answer, status', reply.statusCode)
    return lost(true, () => tellOutage(action))
  }
  log(actionName(action), 'answered with errno', envelope.errno)
  answered?.(envelope.errno === 0)
  // Missing data becomes an empty text, so that callers can read fields of it.
  envelope.data ??= '' as T
  const hasRunOut = envelope.errno === 2 || isYes(envelope.relogin)
  const tokenNow = readStorage('tavrel_user_token') ?? ''

  if (hasRunOut || envelope.errno === 5) {
    // The refusal is stale: the member has signed in again since.
    if (tokenNow && tokenNow !== token) return {}
    if (hasRunOut) removeFromStorage('tavrel_user_token')
    // If nobody has tapped on the page, it loads as for a guest instead of opening the sign-in.
    if (hasRunOut ? atStart || (!quiet && page?.touched) : !quiet) openSignIn(page)
    return { forMembers: true }
  }
  if (envelope.errno === 0) {
    const member = action === '&p=member&do=memberInfo' && nonEmptyRecord(envelope.data as MemberInfo)
    if (member && token && token === tokenNow) storeMember(member)
    return { done: envelope }
  }
  if (envelope.errno !== 1) return {}
  const refused = quiet ? envelope : await showRefusal(action, envelope, onTop)
  return refused ? { refused } : {}
}

/** Only the name of an action: what follows may hold a position, which has no place in the console. */
export const actionName = (action: string) => action.replace(/(&do=[^&]*).*/, '$1')

const outage = '网络请求出错:'

/** Tells of a broken server, once however many requests it hits. A missing section of a page tells itself. */
function tellOutage(action: string) {
  const isTold = prompts.modals.some(({ text }) => text.startsWith(outage))
  if (action !== '&do=getItemParams' && !isTold) void showMessage(outage + action)
}

/** Asks up to three times for an answer that gets lost. */
export async function retryTwice<T>(ask: () => Promise<Outcome<T>>, wanted = () => true) {
  let outcome = await ask()
  for (const pause of [500, 1500]) {
    if (!outcome.lost || !wanted()) break
    await waitBeforeRetry(pause)
    outcome = await ask()
  }
  return outcome
}

/**
 * Asks for what the app can't do without: again and again, in growing pauses, until the server has answered, or the answer isn't
 * `wanted` any more. Nobody is told of a refusal.
 */
export async function retryForever<T>(
  action: string,
  fields?: Fields,
  wanted = () => true,
): Promise<ReplyEnvelope<T> | undefined> {
  for (let pause = 2000; wanted(); pause *= 2) {
    const stays = createMemberCheck()
    const { done, lost } = await sendRequest<T>(action, fields, { quiet: true })
    // An answer meant for the former member is dropped, and the request repeated.
    if (!lost && stays()) return wanted() ? done : undefined
    if (lost?.broken && pause === 2000) tellOutage(action)
    await waitBeforeRetry(pause)
  }
}

/** Like `retryForever`, and gives the record to `keep` unless it is empty. */
export async function loadRecord<T>(action: string, keep: (data: T) => void, wanted?: () => boolean) {
  const data = (await retryForever<T>(action, {}, wanted))?.data
  if (data && typeof data === 'object' && Object.keys(data).length) keep(data)
}

/** Actions after which the member may hold the card, or have other points or another balance, even if the answer got lost. */
const changesMember = /&do=(requestPay|payOver|halfcardOrder|activationHalfcard|realCardBinding)$/

let whoQuestions = 0

/** Loads the member's record again. Any answer is stored, but only the newest call goes on retrying. */
export function reloadMember() {
  const question = ++whoQuestions
  return retryForever('&p=member&do=memberInfo', {}, () => isSignedIn() && question === whoQuestions)
}
