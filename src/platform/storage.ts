import { Preferences } from '@capacitor/preferences'
import { isPhone } from './device'

/** What lies under which key. Whoever keeps a record declares its type here: a key that isn't declared is an error. */
// biome-ignore lint/suspicious/noEmptyInterface: `app/records.ts` fills it in
export interface Records {}
export type RecordKey = keyof Records & string

/** Records that outlive the app, as JSON text. */
export function read<K extends RecordKey>(key: K): Records[K] | undefined {
  const text = localStorage.getItem(key)
  if (text === null) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

export function write<K extends RecordKey>(key: K, value: Records[K] | undefined) {
  const text = JSON.stringify(value)
  if (text === undefined) return remove(key)
  localStorage.setItem(key, text)
  if (isPhone) void Preferences.set({ key, value: text })
}

export function remove(key: RecordKey) {
  localStorage.removeItem(key)
  if (isPhone) void Preferences.remove({ key })
}

/** Another tab of the browser has written a record. */
export const onWrittenElsewhere = (key: RecordKey, handler: () => void) =>
  addEventListener('storage', (event) => event.key === key && event.newValue && handler())

export const storedKeys = () =>
  Array.from({ length: localStorage.length }, (_, at) => localStorage.key(at) as RecordKey)

/**
 * A phone may clear a web view's storage to win space, and an app that is killed loses there what it has written or removed in
 * its last minute. At launch the records are again as the phone's native storage has them.
 */
export async function restoreStorage() {
  if (!isPhone) return
  const { keys } = await Preferences.keys()
  if (keys.length) for (const key of storedKeys()) if (!keys.includes(key)) localStorage.removeItem(key)
  await Promise.all(
    keys.map(async (key) => {
      const { value } = await Preferences.get({ key })
      if (value !== null) localStorage.setItem(key, value)
    }),
  )
}
