import { minDateParts, parseDateParts } from '@/app/clock'

export const datePartUnits = ['年', '月', '日', '时', '分', '秒']

/**
 * Parses the limits of a picker. "1970" and "1970-00-00" mean the first moment of 1970 in `min`, and the last one in
 * `max`.
 */
export const parseDateBounds = (min: string, max: string) => [
  parseDateParts(min),
  parseDateParts(max, [2100, 12, 31, 23, 59, 59]),
]

/** Moves a date into its limits, part by part (year, month, …). Also returns the allowed range of each part. */
export function clampDateParts(moment: number[], [min, max]: number[][]) {
  const held: number[] = []
  let atMin = true
  let atMax = true
  // "24:00" is the end of the day.
  const valid = moment[3] > 23 ? [...moment.slice(0, 3), 23, 59, 59] : moment
  const ranges = valid.map((number, part) => {
    const most = [9999, 12, new Date(held[0], held[1], 0).getDate(), 23, 59, 59][part]
    const from = atMin ? min[part] : minDateParts[part]
    const to = atMax ? Math.min(max[part], most) : most
    held.push(Math.min(Math.max(number, from), to))
    atMin &&= held[part] === from
    atMax &&= held[part] === to
    return { from, to }
  })
  return { moment: held, ranges }
}
