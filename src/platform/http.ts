import { urlEncode } from './query'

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
export const postForm = (url: string, fields: Fields) => send(url, fill(new URLSearchParams(), fields), 15_000)

export function uploadFile(url: string, file: Blob, fields: Fields = {}): Promise<RawReply> {
  const body = fill(new FormData(), fields)
  body.set('file', file, file instanceof File ? file.name : 'picture.jpg')
  return send(url, body, 60_000)
}

/** Rejects only when no answer came. */
export const getReply = (url: string, query: Parameters<typeof urlEncode>[0]) =>
  send(`${url}?${urlEncode(query)}`, undefined, 15_000)

async function send(url: string, body: BodyInit | undefined, patience: number): Promise<RawReply> {
  const call = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  // A phone's own HTTP doesn't hear that the call was given up, so the waiting ends by itself.
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('no answer in time')), patience)
  })
  try {
    return await Promise.race([receive(url, { method: body ? 'POST' : 'GET', body, signal: call.signal }), late])
  } catch (error) {
    call.abort()
    throw error
  } finally {
    clearTimeout(timer)
  }
}

async function receive(url: string, request: RequestInit): Promise<RawReply> {
  const reply = await fetch(url, request)
  const text = await reply.text()
  try {
    return { statusCode: reply.status, data: JSON.parse(text) ?? '' }
  } catch {
    return { statusCode: reply.status, data: text }
  }
}
