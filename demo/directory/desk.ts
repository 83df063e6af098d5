import type { Ask } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'

/** What somebody has handed in to one of the boards: a merchant, a business card, a trip. */
export interface Entry {
  id: number
  mid: number
  state: 'unpaid' | 'checking' | 'refused' | 'open'
  /** The form it came from. */
  form?: string
}

/** Somebody looks at an entry a minute after it was handed in, and refuses what is no use to anybody. */
export function handIn(city: City, entry: Entry, isUseful: () => unknown) {
  entry.state = 'checking'
  city.later(minute, () => {
    if (entry.state === 'checking') entry.state = isUseful() ? 'open' : 'refused'
  })
}

/** Whoever sends a form again, because no answer came, has still made one entry. */
export function madeBefore<E extends Entry>(entries: E[], { mid }: { mid: number }, form: string) {
  return entries.find((one) => one.mid === mid && one.form === form && one.state !== 'open')
}
export const formOf = ({ token, ...fields }: Ask['fields']) => JSON.stringify(fields)
