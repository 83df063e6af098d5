import { syncClock } from './now'
import { type Query, withQuery } from './query'

/** A response with any status. `data` is the parsed JSON, or the text if the body isn't JSON. */
interface RawResponse {
  statusCode: number
  data: unknown
}

/** The fields of a form. Undefined values are left out, and null is sent as an empty text. */
export type Fields = Record<string, unknown>

/** Plain lists are joined with commas. Records, and lists of records, become JSON. */
function formValue(value: unknown): string {
  if (value === null || value === undefined) return ''
  if (Array.isArray(value) && !value.some((one) => typeof one === 'object' && one !== null)) return value.join()
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

function fill<B extends URLSearchParams | FormData>(body: B, fields: Fields) {
  for (const [key, value] of Object.entries(fields)) if (value !== undefined) body.set(key, formValue(value))
  return body
}

/** Rejects only if there is no response. */
export const postForm = (url: string, fields: Fields) => send(url, fill(new URLSearchParams(), fields))

/** A video on a phone. It may be larger than the app's memory, so this object contains only the file's address. */
export class NativeFile extends File {}

/** Rejects if the upload is cancelled, or slower than 20 kB per second. */
export function uploadFile(url: string, file: Blob, fields: Fields = {}, signal?: AbortSignal) {
  // The size of a native file isn't known here, so the time limit is an hour. The phone has its own time limits.
  if (file instanceof NativeFile) return inTime(() => sendFromPhone(url, file, fields), 3_600_000, signal)
  // Videos get more time, because the server may forward them to another server before it responds.
  const timeout = (file.type.startsWith('image/') ? 60_000 : 300_000) + file.size / 20
  const body = fill(new FormData(), fields)
  body.set('file', file, file instanceof File ? file.name : 'picture.jpg')
  return send(url, body, timeout, signal)
}

/** The phone's upload function sends only the file, so the fields are added to the address. */
async function sendFromPhone(url: string, file: NativeFile, fields: Fields) {
  const { uploadFromPhone } = await import('./uploadPhone')
  const address = new URL(url)
  fill(address.searchParams, fields)
  const { status, text } = await uploadFromPhone(address.href, await file.text(), file.type)
  return readReply(status, text)
}

/** Rejects only if there is no response. */
export const getJson = (url: string, query: Query) => send(withQuery(url, query))

const send = (url: string, body?: BodyInit, timeout = 15_000, signal?: AbortSignal) =>
  inTime(
    (requestSignal) => receive(url, { method: body ? 'POST' : 'GET', body, signal: requestSignal }),
    timeout,
    signal,
  )

/**
 * Rejects after `timeout` ms, or when cancelled. On phones, a request may continue after it was aborted, so this
 * function doesn't wait for its end.
 */
async function inTime<T>(run: (requestSignal: AbortSignal) => Promise<T>, timeout: number, signal?: AbortSignal) {
  const controller = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const givenUp = new Promise<never>((_, reject) => {
    const giveUp = () => reject(new Error('given up'))
    timer = setTimeout(giveUp, timeout)
    signal?.addEventListener('abort', giveUp)
    if (signal?.aborted) giveUp()
  })
  try {
    return await Promise.race([run(controller.signal), givenUp])
  } finally {
    clearTimeout(timer)
    controller.abort()
  }
}

async function receive(url: string, request: RequestInit): Promise<RawResponse> {
  const sent = Date.now()
  const reply = await fetch(url, request)
  const read = readReply(reply.status, await reply.text())
  // Read the server's time only from JSON responses to POST requests. Other responses may come from a cache, or from
  // the sign-in page of a hotel's Wi-Fi.
  if (request.body && typeof read.data === 'object') syncClock(reply.headers.get('date'), sent)
  return read
}

/**
 * Waits for `ms`, but 10 s at most. The wait ends early when the connection is back, or when the user leaves the app or
 * returns to it.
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
    // Some servers write a byte-order mark or PHP warnings before the JSON.
    const answer = text.replace(/^(\s|<br \/>|(<b>)?(Warning|Notice|Deprecated)\b.*)+/, '')
    return { statusCode, data: JSON.parse(answer) ?? '' }
  } catch {
    return { statusCode, data: text }
  }
}
