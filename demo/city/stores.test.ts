/*
 * Checks `isOpen` against a table of opening hours and clock times, including periods that cross
 * midnight or leave a gap.
 */
import { expect, test } from 'vitest'
import { isOpen } from './stores.ts'

test('a store is open only during its opening hours, which can end after midnight', () => {
  // The closing minute already counts as closed: at 21:30, `now` is 1290 and `now < 1290` fails.
  const cases: [hours: string, time: string, open: boolean][] = [
    ['09:00-21:30', '08:59', false],
    ['09:00-21:30', '09:00', true],
    ['09:00-21:30', '21:30', false],
    ['16:30-02:00', '01:59', true],
    ['16:30-02:00', '12:00', false],
    ['00:00-24:00', '00:00', true],
    ['09:00-12:00 14:00-18:00', '13:00', false],
    ['09:00-12:00 14:00-18:00', '14:00', true],
  ]
  for (const [hours, time, open] of cases) {
    expect(isOpen({ hours }, Date.parse(`2026-06-12T${time}:00+08:00`)), `${hours} at ${time}`).toBe(open)
  }
})
