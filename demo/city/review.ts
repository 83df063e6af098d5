import { minute } from './calendar.ts'
import type { City } from './city.ts'

/** Simulates the operators' review, which takes a minute. `review` returns the fields that change. */
export function submitForReview<R extends { state: string }>(city: City, record: R, review: () => Partial<R>) {
  Object.assign(record, { state: 'checking' })
  city.schedule(minute, () => {
    if (record.state === 'checking') Object.assign(record, review())
  })
}
