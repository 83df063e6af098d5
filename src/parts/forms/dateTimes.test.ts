/*
 * Checks that `clampDateParts` moves a parsed date to a day that exists and into the parsed
 * limits, while parts that the text leaves out come from `noon`.
 */
import { expect, test } from 'vitest'
import { formatDateParts, parseDateParts } from '@/app/clock'
import { clampDateParts, parseDateBounds } from './dateTimes'

test('a selected date is limited to the days of its month and to the allowed range', () => {
  const noon = [2026, 6, 12, 12, 0, 0]
  // Limits work part by part: 06-08 09:30 with the minimum 06-10 10:00 becomes 10:30, because day
  // and hour rise to the minimum but minute 30 is already above 0.
  for (const [chosen, min, max, held] of [
    ['2026-02-31 08:00', '1970', '2100', '2026-02-28 08:00'],
    ['2028-02-31', '1970', '2100', '2028-02-29 12:00'],
    ['1970-01-01 00:00', '1970-00-00 00:00', '2100-12-30 23:59', '1970-01-01 00:00'],
    ['2100/12/31', '1970-00-00 00:00', '2100-12-30 23:59', '2100-12-30 12:00'],
    ['2026-06-08 09:30', '2026-06-10 10:00', '2026-06-20', '2026-06-10 10:30'],
    ['0000-00-00 00:00', '2017', '2029', '2017-06-12 00:00'],
    ['', '2017', '2029', '2026-06-12 12:00'],
    ['2026-06-12 24:00', '1970', '2100', '2026-06-12 23:59'],
  ]) {
    const { moment } = clampDateParts(parseDateParts(chosen, noon), parseDateBounds(min, max))
    expect(formatDateParts(moment, 'YYYY-MM-DD hh:mm'), chosen).toBe(held)
  }
})
