import { Preferences } from '@capacitor/preferences'
import { isNativeApp } from './device'

/**
 * The type of each record, by its key. Whoever keeps a record declares it here: a key that isn't declared is an error.
 */
// biome-ignore lint/suspicious/noEmptyInterface: `app/records.ts` fills it in
export interface Records {}
export type RecordKey = keyof Records & string

/** Records that the browser has no room for, or refuses to store. They last as long as the app is open. */
const unkept = new Map<string, string>()

/** Returns undefined if `run` fails: a browser may refuse access to its storage, and a text may be no JSON. */
function attempt<T>(run: () => T): T | undefined {
  try {
    return run()
  } catch {
    return undefined
  }
}

function keep(key: string, text: string) {
  unkept.delete(key)
  if (attempt(() => localStorage.setItem(key, text) ?? true)) return
  // Otherwise the record's older text would stay in the browser's storage.
  forget(key)
  unkept.set(key, text)
}

function forget(key: string) {
  unkept.delete(key)
  attempt(() => localStorage.removeItem(key))
}

const parsed = (text?: string | null) => attempt(() => JSON.parse(text ?? '') ?? undefined)

/** Reads a record. Records are kept as JSON text, also after the app has closed. */
export const readStorage = <K extends RecordKey>(key: K): Records[K] | undefined =>
  parsed(unkept.get(key) ?? attempt(() => localStorage.getItem(key)))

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

/**
 * Records of this tab of the browser alone. The browser's session storage keeps them over a reload, unless it refuses.
 */
const own = new Map<string, string>()

/** Reads a record of which each tab of a browser has its own. At first it is what any tab has written last. */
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

/** Calls back when another tab of the browser has written a record. */
export const onOtherTabWrite = (key: RecordKey, handler: () => void) =>
  addEventListener('storage', (event) => event.key === key && event.newValue && handler())

export const storedKeys = () =>
  [
    ...unkept.keys(),
    ...(attempt(() => Array.from({ length: localStorage.length }, (_, at) => localStorage.key(at)!)) ?? []),
  ] as RecordKey[]

/**
 * Restores the records from the phone's native storage at launch. A phone may clear a web view's storage to free space,
 * and if the app is killed, that storage loses the changes of the last minute.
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
