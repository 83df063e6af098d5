/** The server's yes: the number 1 or the text "1". */
export const isYes = (value: unknown) => value === 1 || value === '1'

/** Whether there is a value at all: 0 is one, an empty text isn't. */
export const hasValue = (value: unknown) => value !== '' && value !== null && value !== undefined

/** An id, or another code of the server: the same one comes as a number here, as text there. */
export type Id = string | number

/** Whether a code is one of these others. A missing one equals none. */
export const isOneOf = (code: unknown, ...others: unknown[]) =>
  others.some((other) => code != null && other != null && String(code) === String(other))

/** An entry of a table by a key from outside; undefined for one that it lacks, also for "constructor". */
export const lookUp = <T>(table: Record<string, T>, key = ''): T | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined

/** A record, or nothing where the server has sent an empty one, be it as a list, as text or null. */
export const nonEmptyRecord = <T>(record: T) =>
  typeof record === 'object' && !Array.isArray(record) && Object.keys(record ?? {}).length
    ? (record as Exclude<T, unknown[] | string | null | undefined>)
    : undefined

/** A list as the server may send it: missing, empty text, or a record of its items. */
export type LooseList<T> = Record<string, T> | T[] | '' | null | undefined

/** The items of such a list; in a record, whole-number keys come first, in rising order. */
export const toArray = <T>(data: LooseList<T> | Partial<Record<string, T>>): T[] =>
  typeof data === 'object' ? (Object.values(data ?? {}) as T[]).filter((item) => item !== null) : []
