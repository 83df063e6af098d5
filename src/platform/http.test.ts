import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { postForm, uploadFile } from './http'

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

test('an upload takes as long as something moves, and ends a minute after that; the answer has five', async () => {
  const upload = { onprogress: () => {}, onload: () => {} }
  vi.stubGlobal('XMLHttpRequest', function request() {
    return { upload, open() {}, send() {}, abort() {} }
  })
  const call = watch(uploadFile('/', new Blob()))
  for (let minute = 0; minute < 10; minute++) {
    await vi.advanceTimersByTimeAsync(59_000)
    upload.onprogress()
  }
  await vi.advanceTimersByTimeAsync(59_999)
  expect(call.waits).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(call.waits).toBe(false)

  const sent = watch(uploadFile('/', new Blob()))
  upload.onload()
  await vi.advanceTimersByTimeAsync(299_999)
  expect(sent.waits).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(sent.waits).toBe(false)
})
