import { type Fields, postForm, type RawReply, uploadFile } from '@/platform/http'
import { log } from '@/platform/log'
import { openPages } from '@/platform/pages'
import { showError, showModal, whileLoading } from '@/platform/prompts'
import { read, remove, write } from '@/platform/storage'
import { fromBase64 } from './base64'
import { doLogin } from './links'
import { refused } from './refusals'
import { CommonRequestFields, transformUrl } from './site'
import { isOne } from './values'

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

type Fail = (reply: RawReply) => void

/**
 * Posts an action of the server, "&do=<Action>" or "&p=<module>&do=<action>", and waits for its success. Pages call it as
 * `usePage().post`. After a refusal and without an answer the result is missing: `fail` hears of a refusal once the user
 * has closed its message, `unanswered`, in place of any message, that no answer came or none that can be read.
 */
export async function _post_form<T>(
  action: string,
  fields: Fields = {},
  fail?: Fail,
  unanswered?: () => void,
): Promise<ReplyEnvelope<T> | undefined> {
  const common = CommonRequestFields()
  const sent = { action, token: common.token, beforePages: openPages.length === 0 }
  const reply = await postForm(transformUrl(action), { ...fields, ...common }).catch(() => undefined)
  if (reply) return sortReply(sent, reply, fail, unanswered)
  log(nameOf(action), 'got no answer')
  unanswered?.()
}

/** What follows the name, perhaps a position, has no place in the console. */
const nameOf = (action: string) => action.replace(/(&do=[^&]*).*/, '$1')

/** True for a second after a reply has sent the user to the sign-in page. */
let loginstate = false

/** The message about a broken server, told once however many requests it hits. */
let outage: Promise<unknown> | undefined

interface Sent {
  action: string
  token: string
  beforePages: boolean
}

/** Returns a success; anything else is told to the user, or acted on. */
function sortReply<T>({ action, token, beforePages }: Sent, reply: RawReply, fail?: Fail, unanswered?: () => void) {
  const envelope = reply.data as ReplyEnvelope<T>
  if (reply.statusCode !== 200 || typeof envelope !== 'object' || Array.isArray(envelope)) {
    log(nameOf(action), 'got an unreadable answer, status', reply.statusCode)
    if (unanswered) return void unanswered()
    if (action === '&do=getItemParams') return
    outage ??= showError(`网络请求出错:${action}`)
    void outage.then(() => {
      outage = undefined
      fail?.(reply)
    })
    return
  }
  log(nameOf(action), 'answered with errno', envelope.errno)
  // Whoever reads a field of a missing record finds none.
  envelope.data ??= '' as T
  const tokenNow = read('tavrel_user_token')
  // An answer to a former token says nothing about who has signed in since.
  const outdated = tokenNow && tokenNow !== token
  if (envelope.errno === 2 || isOne(envelope.relogin)) {
    if (outdated) return
    forgetMember()
    if (beforePages) doLogin()
  } else if (envelope.errno === 0) {
    if (action === '&p=member&do=memberInfo' && tokenNow === token) write('userinfo', envelope.data)
    return envelope
  } else if (envelope.errno === 1) {
    refused(action, envelope, () => fail?.(reply))
  } else if (envelope.errno === 5 && !outdated && !loginstate) {
    doLogin()
    loginstate = true
    setTimeout(() => {
      loginstate = false
    }, 1000)
  }
}

function forgetMember() {
  remove('tavrel_user_token')
  remove('userinfo')
}

/** Keeps the token of a sign-in or an account merge, and asks who the member is. */
export function signIn(token: string) {
  write('tavrel_user_token', token)
  remove('userinfo')
  void _post_form('&p=member&do=memberInfo')
}

/** Where an upload went: `img` is the address to show, `image` the path that the server stores. */
export interface Uploaded {
  img: string
  image: string
}

/** Uploads a picture. Rejects after the user has been told why. */
export async function _upLoad(file: Blob, fields?: Fields): Promise<ReplyEnvelope<Uploaded>> {
  const upload = () => uploadFile(transformUrl('&do=uploadFiles'), file, fields)
  const reply = await whileLoading('上传中...', upload).catch((error) => {
    void showModal({ title: '上传失败', text: JSON.stringify({ errMsg: String(error) }) })
    throw error
  })
  const envelope = reply.data as ReplyEnvelope
  const readable = reply.statusCode === 200 && typeof envelope === 'object'
  if (readable && String(envelope.errno) === '0') return envelope
  void showError((readable && envelope.message) || '网络请求出错')
  throw new Error('the picture was not taken')
}

/** Uploads a video or a voice recording, as `_upLoad` does a picture. */
export async function uploadRecording(file: Blob): Promise<Uploaded> {
  const { data } = await _upLoad(file, { upload_type: 1, is_base: 1 })
  return { img: fromBase64(data.img), image: fromBase64(data.image) }
}
