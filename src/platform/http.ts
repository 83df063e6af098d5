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

/** Rejects when no answer has come though even a slow line had its time, 20 kB a second, or when it is called off. */
export function uploadFile(url: string, file: Blob, fields: Fields = {}, callOff?: AbortSignal) {
  // Nobody knows here how large that is, and the phone has limits of its own.
  if (file instanceof PhoneFile) return inTime(() => sendFromPhone(url, file, fields), 3_600_000, callOff)
  // A server may send films on before it answers.
  const patience = (file.type.startsWith('image/') ? 60_000 : 300_000) + file.size / 20
  const body = fill(new FormData(), fields)
  body.set('file', file, file instanceof File ? file.name : 'picture.jpg')
  return send(url, body, patience, callOff)
}

/** The phone adds nothing to the file, so the fields go with the address. */
async function sendFromPhone(url: string, file: PhoneFile, fields: Fields) {
  const { uploadFromPhone } = await import('./uploadPhone')
  const address = new URL(url)
  fill(address.searchParams, fields)
  const { status, text } = await uploadFromPhone(address.href, await file.text(), file.type)
  return readReply(status, text)
}

/** Rejects only when no answer came. */
export const getReply = (url: string, query: Query) => send(withQuery(url, query))

const send = (url: string, body?: BodyInit, patience = 15_000, callOff?: AbortSignal) =>
  inTime((signal) => receive(url, { method: body ? 'POST' : 'GET', body, signal }), patience, callOff)

/** A phone's own HTTP doesn't hear that a call was given up, so the waiting ends by itself. */
async function inTime<T>(run: (signal: AbortSignal) => Promise<T>, patience: number, callOff?: AbortSignal) {
  const call = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const givenUp = new Promise<never>((_, reject) => {
    const giveUp = () => reject(new Error('given up'))
    timer = setTimeout(giveUp, patience)
    callOff?.addEventListener('abort', giveUp)
    if (callOff?.aborted) giveUp()
  })
  try {
    return await Promise.race([run(call.signal), givenUp])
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
