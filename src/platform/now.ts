let ahead = 0

/** The time by the server's clock, in ms since 1970: that of a phone may be wrong. */
export const timeNow = () => Date.now() + ahead

/**
 * Sets the server's clock by the date of an answer, which is exact to the second. Its request went out at `sent`, by
 * this phone's clock.
 */
export function hearTime(date: string | null, sent: number) {
  const heard = Date.parse(date ?? '')
  if (heard) ahead = Math.min(Math.max(ahead, heard - Date.now()), heard + 1000 - sent)
}
