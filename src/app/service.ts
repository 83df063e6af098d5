import { type Fields, nextTry, postForm, type RawReply } from '@/platform/http'
import { log } from '@/platform/log'
import { type OpenPage, openPages, topPage } from '@/platform/pages'
import { prompts, showMessage, showToast } from '@/platform/prompts'
import { read } from '@/platform/storage'
import { keepMember } from './member'
import type { MemberInfo } from './records'
import { showRefusal } from './refusals'
import { forgetMember, isSignedIn, memberStays, memberWanted } from './session'
import { CommonRequestFields, transformUrl } from './site'
import { filled, isOne } from './values'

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

/** What became of a request: one of the first three, or none where the app has led the user elsewhere, such as to sign in. */
export interface Outcome<T> {
  done?: ReplyEnvelope<T>
  /** Whoever waits for it has read why, and closed the message. */
  refused?: ReplyEnvelope
  lost?: Lost
}

/** No answer came, or none that can be read: the server may have done what it was asked for. The user doesn't know yet. */
interface Lost {
  /** Something did come. */
  broken: boolean
  /** Says the usual: that the network failed, or where to see whether it counted, such as on a page that `asks` anew. */
  tell: (asks?: boolean) => unknown
  /** For a page that has found what it sent: the same may be sent again without a question. */
  counted?: () => void
}

interface Asking {
  /** The page that asks. A refusal leads elsewhere only while it is on top. */
  asker?: OpenPage
  /**
   * Somebody waits for it: a refusal and a lost answer are told, and a missing member signs in. All else fails quietly, and the
   * page says why in its place.
   */
  awaited?: boolean
  /** Hears of a refusal before its user has closed that: they may close the app instead. */
  answered?: () => void
}

/**
 * Posts an action of the server, "&do=<Action>" or "&p=<module>&do=<action>", and says what became of it. Pages call it as
 * `usePage().outcome`, which names them as `asker`.
 */
export async function outcomeOf<T>(
  action: string,
  fields: Fields = {},
  { asker, awaited = true, answered }: Asking = {},
): Promise<Outcome<T>> {
  const common = CommonRequestFields()
  const page = asker ?? topPage()
  const sent = {
    action,
    token: common.token,
    atStart: openPages.length === 0,
    awaited,
    answered,
    asker,
    // Before the first page there is none yet: it may open meanwhile.
    onTop: () => (page ? page === topPage() : openPages.length < 2),
  }
  const reply = await postForm(transformUrl(action), { ...fields, ...common }).catch(() => undefined)
  const outcome = await sortReply<T>(sent, reply)
  if (asker && outcome.lost) asker.unanswered++
  if ((outcome.done || outcome.lost) && changesMember.test(action)) void askWho()
  return outcome
}

/** The short form, for who goes on only after a success: without one the result is missing, and the user has been told. */
export async function postAction<T>(action: string, fields?: Fields) {
  const { done, lost } = await outcomeOf<T>(action, fields)
  lost?.tell()
  return done
}

/** What follows the name of an action, perhaps a position, doesn't say what is done, and has no place in the console. */
export const withoutFields = (action: string) => action.replace(/(&do=[^&]*).*/, '$1')

const outage = '网络请求出错:'

/** Tells of a broken server, once however many requests it hits. A missing section of a page tells itself. */
function tellOutage(action: string) {
  const isTold = prompts.modals.some(({ text }) => text.startsWith(outage))
  if (action !== '&do=getItemParams' && !isTold) void showMessage(outage + action)
}

export interface Sent extends Asking {
  action: string
  /** Of whoever has asked; empty for a guest. */
  token: string
  /** Before the first page. */
  atStart: boolean
  onTop: () => boolean
}

async function sortReply<T>(sent: Sent, reply?: RawReply): Promise<Outcome<T>> {
  const { action, token } = sent
  const tokenNow = read('tavrel_user_token') ?? ''
  const signedInSince = tokenNow !== '' && tokenNow !== token
  // What is said to one member says nothing to the next.
  if (signedInSince && token) return {}
  const hint = (text: string) => sent.onTop() && showToast(text)
  const lost = (broken: boolean, usual: () => unknown) => ({
    lost: {
      broken,
      tell: (asks?: boolean) => sent.awaited && (asks ? hint('没有收到结果，请先看看是否成功') : usual()),
    },
  })
  if (!reply) {
    log(withoutFields(action), 'got no answer')
    return lost(false, () => hint('网络请求出错，请重试'))
  }
  const envelope = reply.data as ReplyEnvelope<T>
  if (reply.statusCode !== 200 || typeof envelope !== 'object' || Array.isArray(envelope)) {
    log(withoutFields(action), 'got an unreadable answer, status', reply.statusCode)
    return lost(true, () => tellOutage(action))
  }
  log(withoutFields(action), 'answered with errno', envelope.errno)
  // Whoever reads a field of a missing record finds none.
  envelope.data ??= '' as T
  if (envelope.errno === 2 || isOne(envelope.relogin)) {
    if (signedInSince) return {}
    forgetMember()
    memberWanted(sent, true)
  } else if (envelope.errno === 0) {
    const member = action === '&p=member&do=memberInfo' && filled(envelope.data as MemberInfo)
    if (member && token && tokenNow === token) keepMember(member)
    return { done: envelope }
  } else if (envelope.errno === 1) {
    sent.answered?.()
    const refused = sent.awaited ? await showRefusal(action, envelope, sent.onTop) : envelope
    if (refused) return { refused }
  } else if (envelope.errno === 5 && !signedInSince) {
    memberWanted(sent)
  }
  return {}
}

/**
 * Asks for what the app can't do without: again and again, in growing pauses, until the server has answered. Nobody is told of
 * a refusal.
 */
export async function insist<T>(
  action: string,
  fields?: Fields,
  wanted = () => true,
): Promise<ReplyEnvelope<T> | undefined> {
  for (let pause = 2000; wanted(); pause *= 2) {
    const stays = memberStays()
    const { done, lost } = await outcomeOf<T>(action, fields, { awaited: false })
    if (lost?.broken && pause === 2000) tellOutage(action)
    // An answer that came after another member had signed in was dropped.
    if (!lost && (done || stays())) return wanted() ? done : undefined
    await nextTry(pause)
  }
}

/** The same for a record that is kept, unless it holds nothing. `wanted` says whether the answer still matters. */
export async function askFor<T>(action: string, keep: (data: T) => void, wanted?: () => boolean) {
  const data = (await insist<T>(action, {}, wanted))?.data
  if (data && typeof data === 'object' && Object.keys(data).length) keep(data)
}

/** After these, also when only their answer got lost, a member may hold the card, and has other points and another balance. */
const changesMember = /&do=(requestPay|payOver|halfcardOrder|activationHalfcard|realCardBinding)$/

/** The next time that this is asked, while there is no answer: whoever asks meanwhile waits for it, too. */
let nextWho: Promise<void> | undefined

/** Asks who the member is until the server has answered. The answer is kept wherever it comes from. */
export async function askWho(pause = 2000): Promise<void> {
  if (!isSignedIn() || !(await outcomeOf('&p=member&do=memberInfo', {}, { awaited: false })).lost) return
  nextWho ??= nextTry(pause).then(() => {
    nextWho = undefined
    return askWho(pause * 2)
  })
  return nextWho
}
