import { expect, onTestFinished, test, vi } from 'vitest'
import {
  type RecordKey,
  readStorage,
  readTabStorage,
  removeFromStorage,
  storedKeys,
  writeStorage,
  writeTabStorage,
} from './storage'

const key = 'head_id' as RecordKey
const refuse = () => {
  throw new DOMException('no', 'QuotaExceededError')
}

const block = (storage: 'localStorage' | 'sessionStorage') =>
  vi.spyOn(window, storage, 'get').mockImplementation(refuse)

test.each([
  ['blocked', () => block('localStorage')],
  ['full', () => vi.spyOn(Storage.prototype, 'setItem').mockImplementation(refuse)],
])('in a browser whose storage is %s records last as long as the app is open', (_, happens) => {
  writeStorage(key, 'old' as never)
  const storage = happens()
  onTestFinished(() => storage.mockRestore())
  writeStorage(key, 'new' as never)
  expect([readStorage(key), storedKeys()]).toEqual(['new', [key]])
  removeFromStorage(key)
  expect([readStorage(key), storedKeys()]).toEqual([undefined, []])
})

test('so do those that each tab has of its own', () => {
  const storage = block('sessionStorage')
  onTestFinished(() => storage.mockRestore())
  writeTabStorage(key, 'own' as never)
  expect(readTabStorage(key)).toBe('own')
  writeTabStorage(key)
  expect(readTabStorage(key)).toBeUndefined()
})
