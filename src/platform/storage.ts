import { Preferences } from '@capacitor/preferences'
import { isPhone } from './device'

/** What lies under which key. Whoever keeps a record declares its type here: a key that isn't declared is an error. */
// biome-ignore lint/suspicious/noEmptyInterface: `app/records.ts` fills it in
export interface Records {}
export type RecordKey = keyof Records & string

/** What the browser has no room for, or keeps for nobody, lasts as long as the app is open. */
const unkept = new Map<string, string>()

/** Gives nothing where that fails: a browser may refuse, and a text be no JSON. */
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
  // An older text never stays behind.
  forget(key)
  unkept.set(key, text)
}

function forget(key: string) {
  unkept.delete(key)
  attempt(() => localStorage.removeItem(key))
}

const parsed = (text?: string | null) => attempt(() => JSON.parse(text ?? '') ?? undefined)

/** Records that outlive the app, as JSON text. */
export const read = <K extends RecordKey>(key: K): Records[K] | undefined =>
  parsed(unkept.get(key) ?? attempt(() => localStorage.getItem(key)))

export function write<K extends RecordKey>(key: K, value: Records[K] | undefined) {
  const text = JSON.stringify(value)
  if (text === undefined) return remove(key)
  keep(key, text)
  if (isPhone) void Preferences.set({ key, value: text })
}

export function remove(key: RecordKey) {
  forget(key)
  if (isPhone) void Preferences.remove({ key })
}

/** What each tab of a browser has of its own, which is kept over a reload where the browser does so. */
const own = new Map<string, string>()

/** A record of which each tab of a browser keeps its own. It begins with what was written last in any. */
export function readHere<K extends RecordKey>(key: K): Records[K] | undefined {
  const value = parsed(own.get(key) ?? attempt(() => sessionStorage.getItem(key))) ?? read(key)
  if (value !== undefined) writeHere(key, value)
  return value
}

export function writeHere<K extends RecordKey>(key: K, value?: Records[K]) {
  const text = JSON.stringify(value ?? null)
  own.set(key, text)
  attempt(() => sessionStorage.setItem(key, text))
}

/** Another tab of the browser has written a record. */
export const onWrittenElsewhere = (key: RecordKey, handler: () => void) =>
  addEventListener('storage', (event) => event.key === key && event.newValue && handler())

export const storedKeys = () =>
  [
    ...unkept.keys(),
    ...(attempt(() => Array.from({ length: localStorage.length }, (_, at) => localStorage.key(at)!)) ?? []),
  ] as RecordKey[]

/**
 * A phone may clear a web view's storage to win space, and an app that is killed loses there what it has written or removed in
 * its last minute. At launch the records are again as the phone's native storage has them.
 */
export async function restoreStorage() {
  if (!isPhone) return
  const { keys } = await Preferences.keys()
  if (keys.length) for (const key of storedKeys()) if (!keys.includes(key)) forget(key)
  await Promise.all(
    keys.map(async (key) => {
      const { value } = await Preferences.get({ key })
      if (value !== null) keep(key, value)
    }),
  )
}
