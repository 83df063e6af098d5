/** A field that the user and somebody else have changed, each to another value. */
export interface Conflict {
  /** The name of the list row that the field stands in. */
  row: string
  /** Somebody else has deleted the row. */
  isGone?: true
  ours?: unknown
  theirs?: unknown
}

/**
 * Merges the changes of others into a form that several people edit. Each time the page has asked the server again,
 * `merge` gets what the form shows and what the server has now. It returns what the form is to show: the user's own
 * changes, and the server's values in all other fields. `conflicts` collects the fields that both have changed, each
 * only once: a stock changes with each sale.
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

/** Equal values get the same text: numbers may come as text, and a price of "9.00" is one of 9. */
const textOf = (value: unknown) =>
  JSON.stringify(value)
    ?.replaceAll('"', '')
    .replace(/^(\d+\.\d*?)0+$/, '$1')
    .replace(/^(\d+)\.$/, '$1')
export const isSameValue = (one: unknown, other: unknown) => textOf(one) === textOf(other)

/** Two lists of chosen ids are equal in whatever order they were chosen. */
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
  // The user hasn't changed this value, or only the server has one, such as the id of a row that was added here.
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
    // A row that somebody else has deleted stays deleted, even if the user has changed it.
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
 * Splits a value into the parts that are merged one by one, for each version: the fields of a record, or the rows of a
 * list. Rows are matched by id or name or, while all versions are equally long, by their place. Undefined for a value
 * that makes sense only as a whole, such as the ids that lead down to a region.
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
 * What identifies a row: the address of a picture, the id of a record, or its name until it is saved. If `now` has a
 * record of that name, the id from there counts.
 */
const keyOf = (row: string | Row | null, now: (Row | null)[]) =>
  typeof row === 'string'
    ? Number.isNaN(Number(row)) && row
    : row?.id || (nameOf(row) && (now.find((one) => nameOf(one) === nameOf(row))?.id || nameOf(row)))
