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

/**
 * How long nothing may move, in ms, while a file is sent and answered. A server may send films on before it answers. Phones
 * don't tell how much of a picture has gone: so it has what the whole takes at 20 kB a second.
 */
const patienceFor = ({ type, size }: Blob) => (type.startsWith('image/') ? Math.max(60_000, size / 20) : 300_000)

/** Rejects when nothing moves any more, however long the whole takes. */
export async function uploadFile(url: string, file: Blob, fields: Fields = {}, callOff?: AbortSignal) {
  if (callOff?.aborted) throw new Error('called off')
  const ended = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  try {
    return await new Promise<RawReply>((answered, failed) => {
      const moved = () => {
        clearTimeout(timer)
        timer = setTimeout(() => failed(new Error('nothing moves any more')), patienceFor(file))
      }
      moved()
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

function sendFromPage(url: string, file: Blob, fields: Fields, moved: () => void, ended: AbortSignal) {
  const body = fill(new FormData(), fields)
  body.set('file', file, file instanceof File ? file.name : 'picture.jpg')
  return new Promise<RawReply>((answered, failed) => {
    const call = new XMLHttpRequest()
    call.upload.onprogress = call.upload.onload = call.onprogress = moved
    call.onload = () => answered(readReply(call.status, call.responseText))
    call.onerror = () => failed(new Error('no connection'))
    ended.addEventListener('abort', () => call.abort())
    call.open('POST', url)
    call.send(body)
  })
}

/** The phone adds nothing to the file, so the fields go with the address. */
async function sendFromPhone(url: string, file: PhoneFile, fields: Fields, moved: () => void) {
  const { uploadFromPhone } = await import('./uploadPhone')
  const address = new URL(url)
  fill(address.searchParams, fields)
  const { status, text } = await uploadFromPhone(address.href, await file.text(), file.type, moved)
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
  } finally {
    clearTimeout(timer)
    call.abort()
  }
}

async function receive(url: string, request: RequestInit): Promise<RawReply> {
  const sent = Date.now()
  const reply = await fetch(url, request)
  const read = readReply(reply.status, await reply.text())
  // Only answers to what is posted are never cached. One that isn't JSON may be a hotel's sign-in page.
  if (request.body && typeof read.data === 'object') hearTime(reply.headers.get('date'), sent)
  return read
}

/**
 * Ends when it is worth asking once more: after so many ms, but ten seconds at most, or as soon as the browser says that the line
 * is back, or somebody comes back to the app.
 */
export const nextTry = (ms: number) =>
  new Promise<void>((done) => {
    const over = () => {
      clearTimeout(timer)
      for (const event of ends) removeEventListener(event, over)
      done()
    }
    const timer = setTimeout(over, Math.min(ms, 10_000))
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
