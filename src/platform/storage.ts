import { Preferences } from '@capacitor/preferences'
import { isNativeApp } from './device'

/**
 * The types of all stored records, by key. Each file that stores a record adds its type here with `declare module`.
 * Other keys are type errors.
 */
// biome-ignore lint/suspicious/noEmptyInterface: `app/records.ts` fills it in
export interface Records {}
export type RecordKey = keyof Records & string

/** Records that the browser has no space for, or refuses to store. They are lost when the app closes. */
const memoryOnly = new Map<string, string>()

/** Returns undefined if `run` throws: a browser may block its storage, and a text may not be valid JSON. */
function attempt<T>(run: () => T): T | undefined {
  try {
    return run()
  } catch {
    return undefined
  }
}

function keep(key: string, text: string) {
  memoryOnly.delete(key)
  if (attempt(() => localStorage.setItem(key, text) ?? true)) return
  // The browser couldn't store the new text. Remove the old one, which would return at the next start.
  forget(key)
  memoryOnly.set(key, text)
}

function forget(key: string) {
  memoryOnly.delete(key)
  attempt(() => localStorage.removeItem(key))
}

const parsed = (text?: string | null) => attempt(() => JSON.parse(text ?? '') ?? undefined)

/** Records are stored as JSON, and stay after the app has closed. */
export const readStorage = <K extends RecordKey>(key: K): Records[K] | undefined =>
  parsed(memoryOnly.get(key) ?? attempt(() => localStorage.getItem(key)))

export function writeStorage<K extends RecordKey>(key: K, value: Records[K] | undefined) {
  const text = JSON.stringify(value)
  if (text === undefined) return removeFromStorage(key)
  keep(key, text)
  if (isNativeApp) void Preferences.set({ key, value: text })
}

export function removeFromStorage(key: RecordKey) {
  forget(key)
  if (isNativeApp) void Preferences.remove({ key })
}

/** Records of this browser tab. The browser's session storage keeps them over a reload, unless it is blocked. */
const own = new Map<string, string>()

/**
 * Reads a record that each browser tab has separately. A new tab starts with the record that was written last in any
 * tab.
 */
export function readTabStorage<K extends RecordKey>(key: K): Records[K] | undefined {
  const value = parsed(own.get(key) ?? attempt(() => sessionStorage.getItem(key))) ?? readStorage(key)
  if (value !== undefined) writeTabStorage(key, value)
  return value
}

export function writeTabStorage<K extends RecordKey>(key: K, value?: Records[K]) {
  const text = JSON.stringify(value ?? null)
  own.set(key, text)
  attempt(() => sessionStorage.setItem(key, text))
}

/** Calls `handler` when another browser tab has written the record, but not when it has removed the record. */
export const onOtherTabWrite = (key: RecordKey, handler: () => void) =>
  addEventListener('storage', (event) => event.key === key && event.newValue && handler())

export const storedKeys = () =>
  [
    ...memoryOnly.keys(),
    ...(attempt(() => Array.from({ length: localStorage.length }, (_, at) => localStorage.key(at)!)) ?? []),
  ] as RecordKey[]

/**
 * Restores the records from the phone's native storage at launch. Phones may clear the storage of a web view to free
 * space. If the app is killed, that storage also loses the changes of the last minute.
 */
export async function restoreStorage() {
  if (!isNativeApp) return
  const { keys } = await Preferences.keys()
  if (keys.length) for (const key of storedKeys()) if (!keys.includes(key)) forget(key)
  await Promise.all(
    keys.map(async (key) => {
      const { value } = await Preferences.get({ key })
      if (value !== null) keep(key, value)
    }),
  )
}
