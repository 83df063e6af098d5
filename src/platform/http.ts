import { isPhone } from './device'
import { hearTime } from './now'
import { type Query, withQuery } from './query'

/** What came back, whatever its status. `data` is the body: parsed where it is JSON, else its text. */
export interface RawReply {
  statusCode: number
  data: unknown
}

/** A field of a form: a missing one is left out, null is empty, lists and records as `formValue` says. */
export type Fields = Record<string, unknown>

/** The one way that values travel: plain lists joined by commas, records and lists of records as JSON text. */
function formValue(value: unknown): string {
  if (value === null || value === undefined) return ''
  if (Array.isArray(value) && !value.some((one) => typeof one === 'object' && one !== null)) return value.join()
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

function fill<B extends URLSearchParams | FormData>(body: B, fields: Fields) {
  for (const [key, value] of Object.entries(fields)) if (value !== undefined) body.set(key, formValue(value))
  return body
}

/** Rejects only when no answer came. */
export const postForm = (url: string, fields: Fields) => send(url, fill(new URLSearchParams(), fields))

/** A film as it lies on a phone. It may be larger than the memory that an app has there, so this holds only its address. */
export class PhoneFile extends File {}

/** An upload calls it when something has moved, with the ms within which more has to. */
type Moved = (patience: number) => void

/** How long a server may be silent that has got a file: films are large, and it may send them on before it answers. */
const answersWithin = (file: Blob) => (file.type.startsWith('image/') ? 60_000 : 300_000)

/**
 * Rejects with a "TimeoutError" when nothing has moved for a minute, however long the whole takes: videos may be large, and
 * networks slow. Once all is on its way, the time for the answer begins. A phone doesn't tell when that is: there it begins at
 * once, and a large picture has what it takes at 20 kB a second.
 */
export async function uploadFile(url: string, file: Blob, fields: Fields = {}, callOff?: AbortSignal) {
  if (callOff?.aborted) throw new Error('called off')
  const ended = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  try {
    return await new Promise<RawReply>((answered, failed) => {
      const moved: Moved = (patience) => {
        clearTimeout(timer)
        timer = setTimeout(() => failed(new DOMException('nothing moves any more', 'TimeoutError')), patience)
      }
      moved(isPhone ? Math.max(answersWithin(file), file.size / 20) : 60_000)
      callOff?.addEventListener('abort', () => failed(new Error('called off')), { signal: ended.signal })
      const reply =
        file instanceof PhoneFile
          ? sendFromPhone(url, file, fields, moved)
          : sendFromPage(url, file, fields, moved, ended.signal)
      reply.then(answered, failed)
    })
  } finally {
    clearTimeout(timer)
    ended.abort()
  }
}

function sendFromPage(url: string, file: Blob, fields: Fields, moved: Moved, ended: AbortSignal) {
  const body = fill(new FormData(), fields)
  body.set('file', file, file instanceof File ? file.name : 'picture.jpg')
  return new Promise<RawReply>((answered, failed) => {
    const call = new XMLHttpRequest()
    call.upload.onprogress = () => moved(60_000)
    call.upload.onload = () => moved(answersWithin(file))
    call.onprogress = () => moved(answersWithin(file))
    call.onload = () => answered(readReply(call.status, call.responseText))
    call.onerror = () => failed(new Error('no connection'))
    ended.addEventListener('abort', () => call.abort())
    call.open('POST', url)
    call.send(body)
  })
}

/** The phone adds nothing to the file, so the fields go with the address. */
async function sendFromPhone(url: string, file: PhoneFile, fields: Fields, moved: Moved) {
  const { uploadFromPhone } = await import('./uploadPhone')
  const address = new URL(url)
  fill(address.searchParams, fields)
  const { status, text } = await uploadFromPhone(address.href, await file.text(), file.type, () => moved(300_000))
  return readReply(status, text)
}

/** Rejects only when no answer came. */
export const getReply = (url: string, query: Query) => send(withQuery(url, query))

async function send(url: string, body?: BodyInit): Promise<RawReply> {
  const call = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  // A phone's own HTTP doesn't hear that the call was given up, so the waiting ends by itself.
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('no answer in time')), 15_000)
  })
  try {
    return await Promise.race([receive(url, { method: body ? 'POST' : 'GET', body, signal: call.signal }), late])
  } catch (error) {
    isCutOff = true
    call.abort()
    throw error
  } finally {
    clearTimeout(timer)
  }
}

/** Nothing came from the platform's server last time: no answer at all, or the sign-in page of a hotel. */
let isCutOff = false

async function receive(url: string, request: RequestInit): Promise<RawReply> {
  const sent = Date.now()
  const reply = await fetch(url, request)
  const read = readReply(reply.status, await reply.text())
  isCutOff = reply.status === 200 && typeof read.data !== 'object'
  // Only what is posted is never an older answer that somebody has kept. A page of text comes from whoever owns the line.
  if (request.body && typeof read.data === 'object') hearTime(reply.headers.get('date'), sent)
  return read
}

/**
 * Ends when it is worth asking once more: after so many ms, or as soon as the browser says that the line is back, or somebody
 * comes back to the app. Only a server that fails is given more than a few seconds.
 */
export const nextTry = (ms: number) =>
  new Promise<void>((done) => {
    const over = () => {
      clearTimeout(timer)
      for (const event of ends) removeEventListener(event, over)
      done()
    }
    const timer = setTimeout(over, isCutOff ? Math.min(ms, 8000) : ms)
    for (const event of ends) addEventListener(event, over)
  })
const ends = ['online', 'visibilitychange']

function readReply(statusCode: number, text: string): RawReply {
  try {
    // Some servers begin with a byte-order mark, which phones leave in the text, or with what PHP has to say of their code.
    const answer = text.replace(/^(\s|<br \/>|(<b>)?(Warning|Notice|Deprecated)\b.*)+/, '')
    return { statusCode, data: JSON.parse(answer) ?? '' }
  } catch {
    return { statusCode, data: text }
  }
}
