import { expect, test, vi } from 'vitest'
import { postForm, uploadFile } from './http'

test('a request ends in time, also where it does not hear that it was given up', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  for (const [patience, send] of [
    [15_000, () => postForm('/', {})],
    [60_000, () => uploadFile('/', new Blob())],
  ] as const) {
    let ended = false
    void send().catch(() => {
      ended = true
    })
    await vi.advanceTimersByTimeAsync(patience - 1)
    expect(ended).toBe(false)
    await vi.advanceTimersByTimeAsync(1)
    expect(ended).toBe(true)
  }
})
