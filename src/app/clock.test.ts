/*
 * Checks that formatting and parsing undo each other in the city's time zone, eight hours ahead of
 * UTC, and that weekdays follow the local date, even before 1970.
 */
import { expect, test } from 'vitest'
import { type DateFormat, formatTimestamp, toTimestamp, weekdayOf } from './clock'

test("times are formatted and parsed in the city's time zone, with or without leading zeros", () => {
  for (const [time, text, format, weekday] of [
    ['2025-01-02T16:00Z', '2025-1-3', 'YYYY-MM-DD', '周五'],
    ['2025-01-03T01:05:07Z', '2025-1-3 9:05:07', 'YYYY-MM-DD hh:mm:ss', '周五'],
    ['2024-12-31T15:59Z', '2024/12/31 23:59', 'YYYY-MM-DD hh:mm', '周二'],
    ['1966-03-17T16:00Z', '1966-03-18', 'YYYY-MM-DD', '周五'],
  ] as [string, string, DateFormat, string][]) {
    const seconds = Date.parse(time) / 1000
    expect(toTimestamp(text), text).toBe(seconds)
    expect(toTimestamp(formatTimestamp(seconds, format)), text).toBe(seconds)
    expect(weekdayOf(text), text).toBe(weekday)
  }
  // Midnight during China's daylight saving time in 1988.
  expect(formatTimestamp(Date.parse('1988-06-30T15:00Z') / 1000, 'YYYY-MM-DD')).toBe('1988-07-01')
  expect(formatTimestamp('1735837507')).toBe('2025-01-03 01:05:07')
  // 0 and the empty text both become 0, which counts as no time. 1e20 seconds is beyond the range
  // of Date, so getTime returns NaN.
  expect([0, '', '1e20'].map((odd) => formatTimestamp(odd))).toEqual(['', '', ''])
})
