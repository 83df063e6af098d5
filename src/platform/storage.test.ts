/*
 * Checks that records survive in memory when the browser refuses to store them. The tests make the
 * storage throw, then write, read and remove through the same functions as the app.
 */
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
])("if the browser's storage is %s, records stay available until the app closes", (_, happens) => {
  // Stored while the storage still works. With a full storage, the failed write must also remove
  // this text, or `storedKeys` would list the key twice.
  writeStorage(key, 'old' as never)
  const storage = happens()
  onTestFinished(() => storage.mockRestore())
  writeStorage(key, 'new' as never)
  expect([readStorage(key), storedKeys()]).toEqual(['new', [key]])
  removeFromStorage(key)
  expect([readStorage(key), storedKeys()]).toEqual([undefined, []])
})

test('if the storage of a tab is blocked, its records stay available until the app closes', () => {
  const storage = block('sessionStorage')
  onTestFinished(() => storage.mockRestore())
  writeTabStorage(key, 'own' as never)
  expect(readTabStorage(key)).toBe('own')
  // Without a value, `null` is stored, which reads as undefined.
  writeTabStorage(key)
  expect(readTabStorage(key)).toBeUndefined()
})
