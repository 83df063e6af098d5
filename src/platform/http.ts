import { syncClock } from './now'
import { type Query, withQuery } from './query'

/** What came back, whatever its status. `data` is the body: parsed where it is JSON, else its text. */
export interface RawResponse {
  statusCode: number
  data: unknown
}

/** The fields of a form. A missing value is left out, null is sent empty, `formValue` writes lists and records. */
export type Fields = Record<string, unknown>

/** Writes a value as text: plain lists joined by commas, records and lists of records as JSON. */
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

/** A video on a phone. It may be larger than the memory that an app has there, so this holds only its address. */
export class NativeFile extends File {}

/** Uploads a file. Rejects when called off, or without an answer in the time that a line of 20 kB a second needs. */
export function uploadFile(url: string, file: Blob, fields: Fields = {}, callOff?: AbortSignal) {
  // The size of a phone's own file isn't known here, so this waits for an hour. The phone has time limits of its own.
  if (file instanceof NativeFile) return inTime(() => sendFromPhone(url, file, fields), 3_600_000, callOff)
  // Videos get more time: a server may pass them on to another one before it answers.
  const patience = (file.type.startsWith('image/') ? 60_000 : 300_000) + file.size / 20
  const body = fill(new FormData(), fields)
  body.set('file', file, file instanceof File ? file.name : 'picture.jpg')
  return send(url, body, patience, callOff)
}

/** The phone uploads only the file itself, so the fields go with the address. */
async function sendFromPhone(url: string, file: NativeFile, fields: Fields) {
  const { uploadFromPhone } = await import('./uploadPhone')
  const address = new URL(url)
  fill(address.searchParams, fields)
  const { status, text } = await uploadFromPhone(address.href, await file.text(), file.type)
  return readReply(status, text)
}

/** Rejects only when no answer came. */
export const getJson = (url: string, query: Query) => send(withQuery(url, query))

const send = (url: string, body?: BodyInit, patience = 15_000, callOff?: AbortSignal) =>
  inTime((signal) => receive(url, { method: body ? 'POST' : 'GET', body, signal }), patience, callOff)

/**
 * Rejects after `patience` ms, or when called off. A phone's own HTTP ignores the signal that ends a request, so this
 * doesn't wait for it.
 */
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

async function receive(url: string, request: RequestInit): Promise<RawResponse> {
  const sent = Date.now()
  const reply = await fetch(url, request)
  const read = readReply(reply.status, await reply.text())
  // The server's time is read only from answers that can't be cached, as those to POST, and that are JSON: anything
  // else may be a hotel's sign-in page.
  if (request.body && typeof read.data === 'object') syncClock(reply.headers.get('date'), sent)
  return read
}

/**
 * Waits before a retry: so many ms, but ten seconds at most. The wait ends early when the browser says that the
 * connection is back, or when somebody comes back to the app.
 */
export const waitBeforeRetry = (ms: number) =>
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

function readReply(statusCode: number, text: string): RawResponse {
  try {
    // Some servers write a byte-order mark or PHP's warnings before the JSON.
    const answer = text.replace(/^(\s|<br \/>|(<b>)?(Warning|Notice|Deprecated)\b.*)+/, '')
    return { statusCode, data: JSON.parse(answer) ?? '' }
  } catch {
    return { statusCode, data: text }
  }
}
