import { timeNow } from '@/platform/now'

export const copyOf = <T>(value: T): T => (value === undefined ? value : JSON.parse(JSON.stringify(value)))

type Parts = Map<unknown, unknown>

interface Row {
  id?: unknown
  title?: string
  name?: string
}
const nameOf = (row?: Row) => row?.title ?? row?.name

/** What was added here has a number once it was saved, also when the answer to that got lost. */
const numbered = (shown: unknown, now: unknown) =>
  Array.isArray(shown) && Array.isArray(now)
    ? shown.map((row) => {
        const saved = !row?.id && nameOf(row) && now.find((one) => nameOf(one) === nameOf(row))
        return saved?.id ? { ...row, id: saved.id } : row
      })
    : shown

/** Pictures name themselves. Numbers don't: those of a region lead down to it, and make sense only together. */
const keyOf = (row: unknown) =>
  typeof row === 'object'
    ? String((row as Row)?.id || nameOf(row as Row) || '') || undefined
    : Number.isNaN(Number(row))
      ? row
      : undefined

/** The fields of a record, or the records of a list by what names them; nothing where they can't be told apart. */
function partsOf(value: unknown): Parts | undefined {
  if (typeof value !== 'object' || !value) return
  if (!Array.isArray(value)) return new Map(Object.entries(value))
  const parts: Parts = new Map(value.map((row) => [keyOf(row), row]))
  return parts.size === value.length && !parts.has(undefined) ? parts : undefined
}

const isRecord = (value: unknown) => typeof value === 'object' && value && !Array.isArray(value)

/**
 * Records without a name are told apart by their place, as long as none has gone. What others have left as it was is still the
 * same where new ones stand before it.
 */
function placesOf(versions: unknown[]): (Parts | undefined)[] {
  if (!versions.every((list) => Array.isArray(list) && list.every(isRecord))) return []
  const [ours, old, theirs] = versions as object[][]
  if (Math.min(ours.length, theirs.length) < old.length) return []
  const rest = [...theirs]
  const kept = old.map((row) => {
    const at = rest.findIndex((one) => isAlike(one, row))
    return at < 0 ? undefined : rest.splice(at, 1)[0]
  })
  const found = [...kept.map((row) => row ?? rest.shift()!), ...rest]
  return [ours, old, found].map((list) => new Map(list.entries()))
}

/** A price of "9.00" is one of 9. The number of a bank card has more digits than numbers can tell apart. */
const isAlike = (one: unknown, other: unknown) =>
  JSON.stringify(one) === JSON.stringify(other) ||
  (Boolean(one) && String(one).length < 16 && Number(one) === Number(other))

/** Ids that were chosen from a list are the same in any order, as numbers or as text. */
const chosenIn = (value: unknown) =>
  Array.isArray(value) && !value.some(isRecord) ? value.map(String).sort().join() : value

/** A time with which the server begins something new goes on with the clock, in seconds: nobody has changed it. */
const goesOn = (before: unknown, now: unknown, passed: number) =>
  /^[12]\d{9}$/.test(String(before)) && Math.abs(Number(now) - Number(before) - passed) < 10

function merged(
  shown: unknown,
  before: unknown,
  now: unknown,
  passed: number,
  collides: (where: string, ours: unknown, theirs: unknown) => void,
  where = '',
): unknown {
  if (isAlike(now, before) || goesOn(before, now, passed)) return shown
  if (isAlike(shown, before) && !(isRecord(before) && isRecord(now))) return now
  // One that was added here, and is saved by now, is compared by its fields.
  const versions = [numbered(shown, now), isRecord(shown) && isRecord(now) ? (before ?? {}) : before, now]
  const named = versions.map(partsOf)
  const [ours, old, theirs] = named.every(Boolean) ? named : placesOf(versions)
  if (!ours || !old || !theirs) {
    if (!isAlike(chosenIn(shown), chosenIn(now))) collides(where, shown, now)
    return shown
  }
  const parts = [...new Set([...ours.keys(), ...theirs.keys()])]
    .map((name) => [
      name,
      merged(ours.get(name), old.get(name), theirs.get(name), passed, collides, `${where}/${name}`),
    ])
    .filter(([, part]) => part !== undefined)
  return Array.isArray(shown) ? parts.map(([, part]) => part) : Object.fromEntries(parts)
}

/**
 * For a form of something that several people look after. It is given what the form shows and what the server says now, each
 * time that the page has asked, and returns what the form shows then: what was typed here, and whatever else as others have
 * left it. `collides` hears of what both have changed, each in a way of their own, as it is here and there: once, since stocks
 * change with each sale.
 */
export function renewal<T>(collides = (_ours: unknown, _theirs: unknown) => {}) {
  let before: T | undefined
  let askedAt = 0
  const told = new Set<string>()
  const tell = (where: string, ours: unknown, theirs: unknown) => {
    if (!told.has(where)) collides(ours, theirs)
    told.add(where)
  }
  return (shown: T, now: T): T => {
    const passed = (timeNow() - askedAt) / 1000
    const next = before === undefined ? now : (merged(shown, before, now, passed, tell) as T)
    before = copyOf(now)
    askedAt = timeNow()
    return next
  }
}
