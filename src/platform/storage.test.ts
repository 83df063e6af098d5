import { expect, onTestFinished, test, vi } from 'vitest'
import { type RecordKey, read, readHere, remove, storedKeys, write, writeHere } from './storage'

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
  write(key, 'old' as never)
  const storage = happens()
  onTestFinished(() => storage.mockRestore())
  write(key, 'new' as never)
  expect([read(key), storedKeys()]).toEqual(['new', [key]])
  remove(key)
  expect([read(key), storedKeys()]).toEqual([undefined, []])
})

test('so do those that each tab has of its own', () => {
  const storage = block('sessionStorage')
  onTestFinished(() => storage.mockRestore())
  writeHere(key, 'own' as never)
  expect(readHere(key)).toBe('own')
  writeHere(key)
  expect(readHere(key)).toBeUndefined()
})
