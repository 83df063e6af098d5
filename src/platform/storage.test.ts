import { expect, onTestFinished, test, vi } from 'vitest'
import { type RecordKey, read, remove, storedKeys, write } from './storage'

const key = 'head_id' as RecordKey
const refuse = () => {
  throw new DOMException('no', 'QuotaExceededError')
}

test.each([
  ['blocked', () => vi.spyOn(window, 'localStorage', 'get').mockImplementation(refuse)],
  ['full', () => vi.spyOn(Storage.prototype, 'setItem').mockImplementation(refuse)],
])('in a browser whose storage is %s records last as long as the app is open', (_, happens) => {
  write(key, 'old' as never)
  const storage = happens()
  onTestFinished(() => storage.mockRestore())
  write(key, 'new' as never)
  expect([read(key), storedKeys()]).toEqual(['new', [key]])
  remove(key)
  expect([read(key), storedKeys()]).toEqual([undefined, []])
})
