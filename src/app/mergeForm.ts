/** A field that was changed here and by somebody else, each in a way of their own. */
export interface Conflict {
  /** The row of a list in which it stands, by its name. */
  row: string
  /** The row was deleted. */
  isGone?: true
  ours?: unknown
  theirs?: unknown
}

/**
 * For a form of something that several people look after. `merge` gets what the form shows and what the server says now, each
 * time that the page has asked, and returns what the form shows then: what was typed here, and whatever else as others have
 * left it. `conflicts` has what both have changed since it was last emptied, each field once: stocks change with each sale.
 */
export function mergingForm<T>() {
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
      before = copyOf(now)
      return next
    },
  }
  return form
}

export const copyOf = <T>(value: T): T => (value === undefined ? value : JSON.parse(JSON.stringify(value)))

/** Numbers may come as text, and a price of "9.00" is one of 9. */
const textOf = (value: unknown) =>
  JSON.stringify(value)
    ?.replaceAll('"', '')
    .replace(/^(\d+\.\d*?)0+$/, '$1')
    .replace(/^(\d+)\.$/, '$1')
export const isAlike = (one: unknown, other: unknown) => textOf(one) === textOf(other)

/** Numbers that were chosen from a list are the same in any order. */
const inAnyOrder = (value: unknown) => (Array.isArray(value) ? value.map(textOf).sort() : value)

function merged(
  shown: unknown,
  before: unknown,
  now: unknown,
  found: (where: string, conflict: Conflict) => void,
  where = '',
  row = '',
): unknown {
  if (isAlike(now, before)) return shown
  // What was added here has a number once it was saved, also when the answer to that got lost.
  if (isAlike(shown, before) || (before === undefined && !shown)) return now
  const parts = partsOf([shown, before ?? {}, now])
  if (!parts) {
    if (!isAlike(inAnyOrder(shown), inAnyOrder(now))) found(where, { row, ours: shown, theirs: now })
    return shown
  }
  const [ours, old, theirs] = parts
  const keys = [...new Set([...ours.keys(), ...theirs.keys()])]
  const isList = Array.isArray(shown)
  const values = keys.map((key) => {
    const one = ours.get(key)
    // A row that somebody else has deleted stays so, also where it was changed here.
    if (isList && old.has(key) && !theirs.has(key)) {
      if (one && !isAlike(one, old.get(key))) found(`${where}/${key}`, { row: nameOf(one as Row) ?? '', isGone: true })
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
 * The fields of records by their names, or the rows of lists by what tells them apart in all versions: their ids or names or, as
 * long as none has come or gone, their places. Nothing for whatever makes sense only as a whole, such as the numbers that lead
 * down to a region.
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

/** Pictures name themselves, records have a number, or a name until they are saved: then `now` knows their number. */
const keyOf = (row: string | Row | null, now: (Row | null)[]) =>
  typeof row === 'string'
    ? Number.isNaN(Number(row)) && row
    : row?.id || (nameOf(row) && (now.find((one) => nameOf(one) === nameOf(row))?.id || nameOf(row)))
