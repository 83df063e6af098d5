let clockOffset = 0

/** Returns the server's time, in ms since 1970. The phone's clock may be wrong. */
export const serverNow = () => Date.now() + clockOffset

/**
 * Sets `clockOffset`, the difference between the server's clock and the phone's. `date` comes from a response, `sent`
 * is when its request was sent, by the phone's clock.
 * The server wrote the date between `sent` and now, without fractions of a second. That gives a minimum and a maximum
 * for `clockOffset`. The earlier value changes only if it is outside these limits.
 */
export function syncClock(date: string | null, sent: number) {
  const heard = Date.parse(date ?? '')
  if (heard) clockOffset = Math.min(Math.max(clockOffset, heard - Date.now()), heard + 1000 - sent)
}
