import type { ActionContext } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'

/** What somebody has handed in to one of the boards: a merchant, a business card, a trip. */
export interface Submission {
  id: number
  mid: number
  state: 'unpaid' | 'checking' | 'refused' | 'open'
  /** The form it came from. */
  form?: string
}

/** Somebody looks at an entry a minute after it was handed in, and refuses what is no use to anybody. */
export function submitForReview(city: City, entry: Submission, isUseful: () => unknown) {
  entry.state = 'checking'
  city.schedule(minute, () => {
    if (entry.state === 'checking') entry.state = isUseful() ? 'open' : 'refused'
  })
}

/** Whoever sends a form again, because no answer came, has still made one entry. */
export function findDuplicate<E extends Submission>(entries: E[], { mid }: { mid: number }, form: string) {
  return entries.find((one) => one.mid === mid && one.form === form && one.state !== 'open')
}
export const getFormFingerprint = ({ token, ...fields }: ActionContext['fields']) => JSON.stringify(fields)
