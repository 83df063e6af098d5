import { type Fields, postForm, waitBeforeRetry } from '@/platform/http'
import { log } from '@/platform/log'
import { type OpenPage, openPages, topPage } from '@/platform/pageStack'
import { prompts, showAlert, showToast } from '@/platform/prompts'
import { readStorage, removeFromStorage } from '@/platform/storage'
import { storeMember } from './member'
import type { MemberInfo } from './records'
import { showRefusal } from './refusals'
import { createMemberCheck, isSignedIn, openSignIn } from './session'
import { actionUrl, commonRequestFields } from './site'
import { isYes, nonEmptyRecord } from './values'

/** The server's response to an action. `errno` counts only if it is a number, not a text. */
// biome-ignore lint/suspicious/noExplicitAny: each caller names the data that it reads
export interface ReplyEnvelope<T = any> {
  /** 0: success, 1: refused, 2: the sign-in has expired, 5: sign in again. */
  errno: number
  message?: string
  data: T
  url?: string
  /** 1: the sign-in has expired. */
  relogin?: number | string
  /** 1 in either field: offer the membership card. */
  tocard?: number | string
  toopen?: number | string
  /** 1: open the user centre. */
  toperson?: number | string
  /** Set if the phone number belongs to another account, which can be merged with this one. */
  mergeflag?: unknown
}

/**
 * The outcome of a request: one of these fields. All are missing if `showRefusal` has handled the refusal completely,
 * or if another member has signed in meanwhile.
 */
export interface Outcome<T> {
  done?: ReplyEnvelope<T>
  /** The refusal. Its message has already been shown, unless the request was `quiet` or the caller has to show it. */
  refused?: ReplyEnvelope
  lost?: Lost
  /** Only members may send this request, and nobody is signed in. */
  forMembers?: true
}

/** The response is missing or unreadable. The server may have executed the request. The user hasn't been told yet. */
interface Lost {
  /** A response arrived, but it is unreadable. */
  broken: boolean
  /**
   * Tells the user about the lost response, unless the request was `quiet`. With `asksAnew`, the page reloads its data,
   * and the message asks the user to check there whether the request succeeded.
   */
  showMessage: (asksAnew?: boolean) => unknown
  /**
   * A page calls this function when it finds out that the request has succeeded. Then the same request can be sent
   * again without a question.
   */
  markReceived?: () => void
}

interface RequestOptions {
  /**
   * The page that sends the request, by default the top page. A refusal opens another page only while this page is on
   * top.
   */
  page?: OpenPage
  /** Show no message and open no page, whatever the response is. */
  quiet?: boolean
  /** The token of a sign-in that isn't stored yet. */
  token?: string
  onResponse?: OnResponse
}

/** Called as soon as the response arrives, because the user may close the app while its message is still open. */
export type OnResponse = (isDone: boolean) => unknown

/**
 * Posts an action of the server, "&do=<action>" or "&p=<module>&do=<action>", and returns the outcome. Pages use
 * `usePage().request` instead.
 */
export async function sendRequest<T>(action: string, fields?: Fields, asking?: RequestOptions): Promise<Outcome<T>> {
  const outcome = await sendAndSort<T>(action, fields, asking)
  if ((outcome.done || outcome.lost) && changesMember.test(action)) void reloadMember()
  return outcome
}

/** Like `sendRequest`, but returns only successes. Otherwise the user has been told, and the result is undefined. */
export async function postAction<T>(action: string, fields?: Fields) {
  const { done, lost } = await sendRequest<T>(action, fields)
  lost?.showMessage()
  return done
}

async function sendAndSort<T>(action: string, fields: Fields = {}, asking: RequestOptions = {}): Promise<Outcome<T>> {
  const { page = topPage(), quiet = false, token = readStorage('tavrel_user_token') ?? '', onResponse } = asking
  const isSameMember = createMemberCheck()
  const atStart = openPages.length === 0
  // A request sent before any page was open belongs to the first page.
  const onTop = () => (page ? page === topPage() : openPages.length < 2)
  const whole = { ...fields, ...commonRequestFields(), token }
  const reply = await postForm(actionUrl(action), whole).catch(() => undefined)
  if (!isSameMember()) return {}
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
  onResponse?.(envelope.errno === 0)
  // The server may leave out `data`. Callers read its fields, which works with an empty text, but not with undefined.
  envelope.data ??= '' as T
  const hasRunOut = envelope.errno === 2 || isYes(envelope.relogin)
  const tokenNow = readStorage('tavrel_user_token') ?? ''

  if (hasRunOut || envelope.errno === 5) {
    // The response is outdated: the member has signed in again since.
    if (tokenNow && tokenNow !== token) return {}
    if (hasRunOut) removeFromStorage('tavrel_user_token')
    // An expired sign-in opens the sign-in page only at launch, or if the user has tapped on the page. Otherwise the
    // page loads as for a guest.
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

/** Removes the parameters of an action. They may contain a position, which must not be logged. */
export const actionName = (action: string) => action.replace(/(&do=[^&]*).*/, '$1')

const outage = '网络请求出错:'

/** Reports a broken server, only once even if several requests fail. */
function tellOutage(action: string) {
  const isTold = prompts.modals.some(({ text }) => text.startsWith(outage))
  if (!isTold) void showAlert(outage + action)
}

export async function retryTwice<T>(send: () => Promise<Outcome<T>>, wanted = () => true) {
  let outcome = await send()
  for (const pause of [500, 1500]) {
    if (!outcome.lost || !wanted()) break
    await waitBeforeRetry(pause)
    outcome = await send()
  }
  return outcome
}

/**
 * Repeats a request that the app depends on, with growing pauses, until the server responds or `wanted` returns false.
 * Refusals show no message.
 */
export async function retryForever<T>(
  action: string,
  fields?: Fields,
  wanted = () => true,
): Promise<ReplyEnvelope<T> | undefined> {
  for (let pause = 2000; wanted(); pause *= 2) {
    const stays = createMemberCheck()
    const { done, lost } = await sendRequest<T>(action, fields, { quiet: true })
    // If another member has signed in meanwhile, ignore the response and repeat the request.
    if (!lost && stays()) return wanted() ? done : undefined
    if (lost?.broken && pause === 2000) tellOutage(action)
    await waitBeforeRetry(pause)
  }
}

/** Like `retryForever`. Passes the record to `keep`, unless it is empty. */
export async function loadRecord<T>(action: string, keep: (data: T) => void, wanted?: () => boolean) {
  const data = (await retryForever<T>(action, {}, wanted))?.data
  if (data && typeof data === 'object' && Object.keys(data).length) keep(data)
}

/** These actions can change the member's card, points or balance, even if their response gets lost. */
const changesMember = /&do=(requestPay|payOver|halfcardOrder|activationHalfcard|realCardBinding)$/

let latestMemberRequest = 0

/** Every response is stored, but only the newest call continues to retry. */
export function reloadMember() {
  const request = ++latestMemberRequest
  return retryForever('&p=member&do=memberInfo', {}, () => isSignedIn() && request === latestMemberRequest)
}
