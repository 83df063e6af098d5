import { expect, test, vi } from 'vitest'
import { postForm, uploadFile } from './http'

test('a request ends in time, also where it does not hear the signal', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  for (const [patience, send] of [
    [15_000, () => postForm('/', {})],
    [60_000, () => uploadFile('/', new Blob())],
  ] as const) {
    const time = new AbortController()
    const timer = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(time.signal)
    const reply = send()
    time.abort()
    await expect(reply).rejects.toThrow()
    expect(timer).toHaveBeenLastCalledWith(patience)
  }
})
