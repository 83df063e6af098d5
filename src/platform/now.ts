let ahead = 0

/** Returns the server's time, in ms since 1970. The phone's clock may be wrong. */
export const serverNow = () => Date.now() + ahead

/**
 * Sets `ahead`, the difference between the server's clock and the phone's. `date` comes from a response, `sent` is when
 * its request was sent, by the phone's clock.
 * The server wrote the date between `sent` and now, without fractions of a second. That gives a minimum and a maximum
 * for `ahead`. The earlier value changes only if it is outside these limits.
 */
export function syncClock(date: string | null, sent: number) {
  const heard = Date.parse(date ?? '')
  if (heard) ahead = Math.min(Math.max(ahead, heard - Date.now()), heard + 1000 - sent)
}
