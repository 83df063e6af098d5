/** A field that the user and another person have changed to different values. */
export interface Conflict {
  /** The name of the list row that contains the field. */
  row: string
  /** Another person has deleted the row. */
  isGone?: true
  ours?: unknown
  theirs?: unknown
}

/**
 * Merges other people's changes into a form that the user is editing. After each reload, `merge` receives the form's
 * values (`shown`) and the server's values (`now`). It returns the new values of the form: the user's changes, and the
 * server's values in all other fields. `conflicts` collects the fields that both have changed. Each field is reported
 * only once, because some values, such as the stock of goods, change with every sale.
 */
export function createFormMerger<T>() {
  let before: T | undefined
  const told = new Set<string>()
  const form = {
    conflicts: [] as Conflict[],
    merge(shown: T, now: T): T {
      const found = (where: string, conflict: Conflict) => {
        if (!told.has(where)) form.conflicts.push(conflict)
        told.add(where)
      }
      const next = before === undefined ? now : (merged(shown, before, now, found) as T)
      before = cloneJson(now)
      return next
    },
  }
  return form
}

export const cloneJson = <T>(value: T): T => (value === undefined ? value : JSON.parse(JSON.stringify(value)))

/** Returns the same text for equal values: the server may send 9 as "9" or "9.00". */
const textOf = (value: unknown) =>
  JSON.stringify(value)
    ?.replaceAll('"', '')
    .replace(/^(\d+\.\d*?)0+$/, '$1')
    .replace(/^(\d+)\.$/, '$1')
export const isSameValue = (one: unknown, other: unknown) => textOf(one) === textOf(other)

/** Sorts a list of selected ids, because their order has no meaning. */
const inAnyOrder = (value: unknown) => (Array.isArray(value) ? value.map(textOf).sort() : value)

function merged(
  shown: unknown,
  before: unknown,
  now: unknown,
  found: (where: string, conflict: Conflict) => void,
  where = '',
  row = '',
): unknown {
  if (isSameValue(now, before)) return shown
  // The user hasn't changed this value, or only the server has one, such as the id of a new row.
  if (isSameValue(shown, before) || (before === undefined && !shown)) return now
  const parts = partsOf([shown, before ?? {}, now])
  if (!parts) {
    if (!isSameValue(inAnyOrder(shown), inAnyOrder(now))) found(where, { row, ours: shown, theirs: now })
    return shown
  }
  const [ours, old, theirs] = parts
  const keys = [...new Set([...ours.keys(), ...theirs.keys()])]
  const isList = Array.isArray(shown)
  const values = keys.map((key) => {
    const one = ours.get(key)
    // A row that another person has deleted stays deleted, even if the user has changed it.
    if (isList && old.has(key) && !theirs.has(key)) {
      if (one && !isSameValue(one, old.get(key)))
        found(`${where}/${key}`, { row: nameOf(one as Row) ?? '', isGone: true })
      return undefined
    }
    return merged(one, old.get(key), theirs.get(key), found, `${where}/${key}`, (isList && nameOf(one as Row)) || row)
  })
  if (isList) return values.filter((value) => value !== undefined)
  return Object.fromEntries(keys.map((key, at) => [key, values[at]]).filter(([, value]) => value !== undefined))
}

interface Row {
  id?: unknown
  title?: string
  name?: string
}

const nameOf = (row?: Row | null) => row?.title || row?.name

/**
 * Splits each version of a value into parts that can be merged separately: the fields of a record, or the rows of a
 * list. Rows are matched by id or name. If all versions have the same length, they can also be matched by position.
 * Returns undefined for a value that must stay whole, such as the ids of province, city and district.
 */
function partsOf(versions: unknown[]): Map<string, unknown>[] | undefined {
  if (versions.every(Array.isArray)) {
    const lists = versions as (Row | null)[][]
    const now = lists.at(-1)!
    const isWhole = lists.every((list) => list.length === now.length)
    const placeOf = (row: unknown, at: number) => isWhole && typeof row === 'object' && at + 1
    return [(row: Row | null) => keyOf(row, now), placeOf]
      .map((keyIn) => lists.map((list) => new Map(list.map((row, at) => [String(keyIn(row, at) || ''), row]))))
      .find((keyed) => keyed.every((rows, at) => rows.size === lists[at].length && !rows.has('')))
  }
  const areRecords = versions.every((one) => typeof one === 'object' && one && !Array.isArray(one))
  return areRecords ? versions.map((one) => new Map(Object.entries(one as object))) : undefined
}

/**
 * Returns what identifies a row: the address of a picture, or the id of a record. A new record has no id yet. It is
 * identified by its name, or by the id of the record in `now` that has the same name.
 */
const keyOf = (row: string | Row | null, now: (Row | null)[]) =>
  typeof row === 'string'
    ? Number.isNaN(Number(row)) && row
    : row?.id || (nameOf(row) && (now.find((one) => nameOf(one) === nameOf(row))?.id || nameOf(row)))
