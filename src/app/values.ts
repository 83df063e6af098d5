/** The server sends "yes" as 1 or "1". */
export const isYes = (value: unknown) => value === 1 || value === '1'

/** Whether a flag, an id or a count from the server is neither empty nor 0. */
export const isFlagSet = (value: unknown) => Boolean(value) && value !== '0'

/** 0 is a value, an empty text isn't. */
export const hasValue = (value: unknown) => value !== '' && value !== null && value !== undefined

/** An id, amount, count or flag. The server sends the same value sometimes as a number, sometimes as text. */
export type Value = string | number

/** Numbers and texts are compared as text. A missing code never matches. */
export const isOneOf = (code: unknown, ...others: unknown[]) =>
  others.some((other) => code != null && other != null && String(code) === String(other))

/** Returns undefined for keys that the table lacks, also for "constructor", which every object inherits. */
export const lookUp = <T>(table: Record<string, T>, key = ''): T | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined

/** Returns undefined for an empty record, which the server may also send as a list, a text or null. */
export const nonEmptyRecord = <T>(record: T) =>
  typeof record === 'object' && !Array.isArray(record) && Object.keys(record ?? {}).length
    ? (record as Exclude<T, unknown[] | string | null | undefined>)
    : undefined

/** A list from the server. It may also be missing, an empty text, or an object whose values are the items. */
export type LooseList<T> = Record<string, T> | T[] | '' | null | undefined

/** Returns the items of a list. In an object, items with whole-number keys come first, in ascending order. */
export const toArray = <T>(data: LooseList<T> | Partial<Record<string, T>>): T[] =>
  typeof data === 'object' ? (Object.values(data ?? {}) as T[]).filter((item) => item !== null) : []
