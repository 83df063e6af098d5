import { isPhone } from './device'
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
export const postForm = (url: string, fields: Fields) => send(url, fill(new URLSearchParams(), fields))

/**
 * Rejects when nothing has moved for a minute, however long the whole takes: videos may be large, and networks slow. Once all
 * is on its way the server has five to answer.
 */
export function uploadFile(url: string, file: Blob, fields: Fields = {}, callOff?: AbortSignal): Promise<RawReply> {
  const body = fill(new FormData(), fields)
  body.set('file', file, file instanceof File ? file.name : 'picture.jpg')
  // A phone's own HTTP doesn't tell how far it is; there the file gets the time that 20 kB a second take.
  let patience = isPhone ? 300_000 + file.size / 20 : 60_000
  return new Promise((answered, failed) => {
    callOff?.throwIfAborted()
    const call = new XMLHttpRequest()
    let timer: ReturnType<typeof setTimeout>
    function moved() {
      clearTimeout(timer)
      timer = setTimeout(() => {
        failed(new Error('nothing moves any more'))
        call.abort()
      }, patience)
    }
    call.upload.onprogress = moved
    call.upload.onload = () => {
      patience = Math.max(patience, 300_000)
      moved()
    }
    call.onprogress = moved
    call.onload = () => answered(readReply(call.status, call.responseText))
    call.onerror = () => failed(new Error('no connection'))
    call.onloadend = () => clearTimeout(timer)
    callOff?.addEventListener('abort', () => {
      failed(callOff.reason)
      call.abort()
    })
    call.open('POST', url)
    call.send(body)
    moved()
  })
}

/** Rejects only when no answer came. */
export const getReply = (url: string, query: Parameters<typeof urlEncode>[0]) => send(`${url}?${urlEncode(query)}`)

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
    call.abort()
    throw error
  } finally {
    clearTimeout(timer)
  }
}

async function receive(url: string, request: RequestInit): Promise<RawReply> {
  const reply = await fetch(url, request)
  return readReply(reply.status, await reply.text())
}

function readReply(statusCode: number, text: string): RawReply {
  try {
    return { statusCode, data: JSON.parse(text) ?? '' }
  } catch {
    return { statusCode, data: text }
  }
}
