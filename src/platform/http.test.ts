/*
 * These tests run the request functions against a stubbed `fetch` and fake timers, so that
 * timeouts of minutes pass at once. They check when a call gives up, which responses move the
 * server clock, and how a reply's text becomes data. The clock offset is module state that stays
 * between tests, and real timers return after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { postForm, uploadFile } from './http'
import { serverNow } from './now'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function watch(call: Promise<unknown>) {
  const watched = { waits: true }
  // The handler records the rejection, and it also keeps an expected failure from being reported
  // as an unhandled one.
  void call.catch(() => {
    watched.waits = false
  })
  return watched
}

test('a request times out after 15 seconds, even if fetch ignores the abort', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const call = watch(postForm('/', {}))
  await vi.advanceTimersByTimeAsync(14_999)
  expect(call.waits).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(call.waits).toBe(false)
})

test('only responses from the platform set the server time', async () => {
  const day = 86_400_000
  const answer = (text: string, time: number) =>
    vi.stubGlobal('fetch', async () => new Response(text, { headers: { date: new Date(time).toUTCString() } }))
  answer('<title>Welcome to our hotel</title>', 0)
  await postForm('/', {})
  expect(Math.abs(serverNow() - Date.now())).toBeLessThan(2000)
  // A JSON reply to a POST does move the clock. The header has no milliseconds, hence the
  // tolerance of 2000 ms.
  answer('{"errno":0}', Date.now() + day)
  await postForm('/', {})
  expect(Math.abs(serverNow() - Date.now() - day)).toBeLessThan(2000)
})

test('an upload has a long timeout for slow connections, and can be cancelled', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const controller = new AbortController()
  // The limit for this video is 300,000 ms plus 2,000,000 / 20 = 100,000 ms, so 400,000 ms in all.
  const film = new Blob([new Uint8Array(2_000_000)], { type: 'video/mp4' })
  const [sent, cancelled] = [undefined, controller.signal].map((signal) => watch(uploadFile('/', film, {}, signal)))
  await vi.advanceTimersByTimeAsync(399_000)
  controller.abort()
  // Advancing by 0 ms lets the promise callbacks run, so `watched` is current before it is read.
  await vi.advanceTimersByTimeAsync(0)
  expect([sent.waits, cancelled.waits]).toEqual([true, false])
  await vi.advanceTimersByTimeAsync(1000)
  expect(sent.waits).toBe(false)
})

test('a response is parsed even if it starts with a byte-order mark and PHP warnings', async () => {
  const text = `\uFEFF<br />
<b>Notice</b>:  Undefined [0] {a} in <b>/a.php</b> on line <b>1</b><br />

Warning: Undefined b in /b.php on line 2
{"errno":0}`
  vi.stubGlobal('fetch', async () => new Response(text))
  expect(await postForm('/', {})).toEqual({ statusCode: 200, data: { errno: 0 } })
})
