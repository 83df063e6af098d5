import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { postForm, uploadFile } from './http'
import { timeNow } from './now'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Tells whether a call still waits. */
function watch(call: Promise<unknown>) {
  const watched = { waits: true }
  void call.catch(() => {
    watched.waits = false
  })
  return watched
}

test('a request ends in time, also where it does not hear that it was given up', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const call = watch(postForm('/', {}))
  await vi.advanceTimersByTimeAsync(14_999)
  expect(call.waits).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(call.waits).toBe(false)
})

test('the time is that of the platform, whatever else answers on the line', async () => {
  const day = 86_400_000
  const answer = (text: string, time: number) =>
    vi.stubGlobal('fetch', async () => new Response(text, { headers: { date: new Date(time).toUTCString() } }))
  answer('<title>Welcome to our hotel</title>', 0)
  await postForm('/', {})
  expect(Math.abs(timeNow() - Date.now())).toBeLessThan(2000)
  answer('{"errno":0}', Date.now() + day)
  await postForm('/', {})
  expect(Math.abs(timeNow() - Date.now() - day)).toBeLessThan(2000)
})

test.each([
  ['a picture', 'image/png', 60_000],
  ['a film, which the server may send on,', 'video/mp4', 300_000],
])('%s is sent for as long as something moves, and given up a while after that', async (_, type, patience) => {
  const upload = { onprogress: () => {} }
  vi.stubGlobal('XMLHttpRequest', function request() {
    return { upload, open() {}, send() {}, abort() {} }
  })
  const call = watch(uploadFile('/', new Blob([], { type })))
  for (let time = 0; time < 10; time++) {
    await vi.advanceTimersByTimeAsync(patience - 1)
    upload.onprogress()
  }
  expect(call.waits).toBe(true)
  await vi.advanceTimersByTimeAsync(patience)
  expect(call.waits).toBe(false)
})

test('an answer may begin with a byte-order mark, and with what PHP warns of', async () => {
  const responseText = `\uFEFF<br />
<b>Notice</b>:  Undefined [0] {a} in <b>/a.php</b> on line <b>1</b><br />

Warning: Undefined b in /b.php on line 2
{"errno":0}`
  const answered = { upload: {}, status: 200, responseText, open() {}, abort() {}, onload() {} }
  vi.stubGlobal('XMLHttpRequest', function request() {
    return Object.assign(answered, { send: () => answered.onload() })
  })
  expect(await uploadFile('/', new Blob())).toEqual({ statusCode: 200, data: { errno: 0 } })
})
