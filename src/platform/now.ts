let ahead = 0

/** The time by the server's clock, in ms since 1970: that of a phone may be wrong. */
export const serverNow = () => Date.now() + ahead

/**
 * Sets the server's clock by the date of an answer, whose request went out at `sent` by this phone's clock. The date was
 * written between then and now, and lacks the part of a second: that gives the least and the most that the server can be
 * ahead. What is known from earlier answers changes only as far as it lies outside of these.
 */
export function syncClock(date: string | null, sent: number) {
  const heard = Date.parse(date ?? '')
  if (heard) ahead = Math.min(Math.max(ahead, heard - Date.now()), heard + 1000 - sent)
}
