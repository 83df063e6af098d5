/*
 * Tests `axisSteps` with empty, zero, negative and fractional values, and with usable and unusable
 * ranges.
 */
import { expect, test } from 'vitest'
import { axisSteps } from './axisSteps'

test('a chart axis covers all values in round steps, or a given range in five steps', () => {
  // For -30 and 420, a fifth of the span is 90, which rounds up to steps of 100, from -100 to 500.
  const cases: [values: number[], range: [number, number] | undefined, steps: number[]][] = [
    [[], undefined, [0, 1, 2, 3, 4, 5]],
    [[0, 0], undefined, [0, 1, 2, 3, 4, 5]],
    [[0.3], undefined, [0, 0.1, 0.2, 0.3]],
    [[-30, 420], undefined, [-100, 0, 100, 200, 300, 400, 500]],
    [[-4], undefined, [-4, -3, -2, -1, 0]],
    [[7], [0, 12.5], [0, 2.5, 5, 7.5, 10, 12.5]],
    [[7], [Number.NaN, 0], [0, 2, 4, 6, 8]],
    [[7], [0, 0], [0, 2, 4, 6, 8]],
  ]
  for (const [values, range, steps] of cases) expect(axisSteps(values, range)).toEqual(steps)
})
