export const copyOf = <T>(value: T): T => (value === undefined ? value : JSON.parse(JSON.stringify(value)))

type Parts = Map<string, unknown>

interface Row {
  id?: unknown
  title?: string
  name?: string
}

/** Numbers may come as text, and a price of "9.00" is one of 9. */
const textOf = (value: unknown) =>
  JSON.stringify(value)
    ?.replaceAll('"', '')
    .replace(/^(\d+\.\d*?)0+$/, '$1')
    .replace(/^(\d+)\.$/, '$1')
const isAlike = (one: unknown, other: unknown) => textOf(one) === textOf(other)

const nameOf = (row: Row | null) => row?.title || row?.name

/** Pictures name themselves, records have a number, or a name until they are saved: then `now` knows their number. */
const keyOf = (row: string | Row | null, now: (Row | null)[]) =>
  typeof row === 'string'
    ? Number.isNaN(Number(row)) && row
    : row?.id || (nameOf(row) && (now.find((one) => nameOf(one) === nameOf(row))?.id || nameOf(row)))

/**
 * The fields of records, or the rows of lists by what tells them apart in all, if only their place, as long as none has come or
 * gone; else nothing. Plain numbers aren't told apart: those of a region lead down to it, and make sense only together.
 */
function partsOf(versions: unknown[]): Parts[] | undefined {
  if (versions.every(Array.isArray)) {
    const lists = versions as (Row | null)[][]
    const now = lists.at(-1)!
    const isWhole = lists.every((list) => list.length === now.length)
    const placeOf = (row: unknown, at: number) => isWhole && typeof row === 'object' && at + 1
    return [(row: Row | null) => keyOf(row, now), placeOf]
      .map((nameIn) => lists.map((list) => new Map(list.map((row, at) => [String(nameIn(row, at) || ''), row]))))
      .find((named) => named.every((rows, at) => rows.size === lists[at].length && !rows.has('')))
  }
  const areRecords = versions.every((one) => typeof one === 'object' && one && !Array.isArray(one))
  return areRecords ? versions.map((one) => new Map(Object.entries(one as object))) : undefined
}

/** Numbers that were chosen from a list are the same in any order. */
const inAnyOrder = (value: unknown) => (Array.isArray(value) ? value.map(textOf).sort() : value)

type Collides = (where: string, ours: unknown, theirs: unknown) => void

function merged(shown: unknown, before: unknown, now: unknown, collides: Collides, where = ''): unknown {
  if (isAlike(now, before)) return shown
  // What was added here has a number once it was saved, also when the answer to that got lost.
  if (isAlike(shown, before) || (before === undefined && !shown)) return now
  const parts = partsOf([shown, before ?? {}, now])
  if (!parts) {
    if (!isAlike(inAnyOrder(shown), inAnyOrder(now))) collides(where, shown, now)
    return shown
  }
  const [ours, old, theirs] = parts
  const renewed = [...new Set([...ours.keys(), ...theirs.keys()])]
    .map((name) => [name, merged(ours.get(name), old.get(name), theirs.get(name), collides, `${where}/${name}`)])
    .filter(([, part]) => part !== undefined)
  return Array.isArray(shown) ? renewed.map(([, part]) => part) : Object.fromEntries(renewed)
}

/**
 * For a form of something that several people look after. It is given what the form shows and what the server says now, each
 * time that the page has asked, and returns what the form shows then: what was typed here, and whatever else as others have
 * left it. `collides` hears of what both have changed, each in a way of their own, as it is here and there: once, since stocks
 * change with each sale.
 */
export function renewal<T>(collides = (_ours: unknown, _theirs: unknown) => {}) {
  let before: T | undefined
  const told = new Set<string>()
  const tell: Collides = (where, ours, theirs) => {
    if (!told.has(where)) collides(ours, theirs)
    told.add(where)
  }
  return (shown: T, now: T): T => {
    const next = before === undefined ? now : (merged(shown, before, now, tell) as T)
    before = copyOf(now)
    return next
  }
}
