import { twoDigits } from '@/parts/display/countdown'

/** How a moment is written; its parts are also what there is to pick. */
export type MomentFormat = 'YYYY-MM-DD' | 'YYYY-MM-DD hh:mm' | 'YYYY-MM-DD hh:mm:ss' | 'hh:mm' | 'hh:mm:ss'

// A moment is a list of six numbers: year, month, day, hour, minute and second by this phone's clock.
const parts = ['YYYY', 'MM', 'DD', 'hh', 'mm', 'ss']
export const units = ['年', '月', '日', '时', '分', '秒']
const least = [0, 1, 1, 0, 0, 0]
const epoch = [1970, 1, 1, 0, 0, 0]

/** Which numbers of a moment a format writes. */
export const partsOf = (format: MomentFormat) => format.split(/\W/).map((part) => parts.indexOf(part))

/**
 * Reads a moment by its digits, whatever stands between them. What the text leaves out is as in `otherwise`; so is a
 * month or a day 0.
 */
export function readMoment(text: string, otherwise = epoch, format: MomentFormat = 'YYYY-MM-DD hh:mm:ss') {
  const numbers = text.match(/\d+/g) ?? []
  const first = partsOf(format)[0]
  return otherwise.map((number, part) => {
    const written = Number(numbers[part - first] ?? -1)
    return written < least[part] ? number : written
  })
}

export const writeMoment = (moment: number[], format: MomentFormat) =>
  format.replace(/[a-z]+/gi, (part) => twoDigits(moment[parts.indexOf(part)]))

export const momentOf = (date: Date) => [
  date.getFullYear(),
  date.getMonth() + 1,
  date.getDate(),
  date.getHours(),
  date.getMinutes(),
  date.getSeconds(),
]

/** A time of the server, in seconds since 1970, by this phone's clock; empty when there is none. */
export const timeText = (seconds?: number | string, format: MomentFormat = 'YYYY-MM-DD hh:mm:ss') =>
  Number(seconds) ? writeMoment(momentOf(new Date(Number(seconds) * 1000)), format) : ''

/** Today, or so many days later. */
export const dayText = (later = 0) => timeText(Date.now() / 1000 + later * 86_400, 'YYYY-MM-DD')

/** A picked moment in seconds since 1970, by this phone's clock. */
export function secondsOf(text: string) {
  const [year, month, day, ...time] = readMoment(text)
  return new Date(year, month - 1, day, ...time).getTime() / 1000
}

/** What a picker starts from: a text as it is, or seconds since 1970. */
export const momentText = (moment: string | number | null | undefined, inSeconds?: boolean) =>
  inSeconds ? timeText(moment ?? '') : String(moment ?? '')

/** Bounds as texts; "1970" and "1970-00-00" are the first moment of that year, or the last one of an upper bound. */
export const boundsOf = (min: string, max: string) => [readMoment(min), readMoment(max, [2100, 12, 31, 23, 59, 59])]

/** Moves each number of a moment to where it may be, given the bounds and the numbers before it, and tells the ranges. */
export function within(moment: number[], [min, max]: number[][]) {
  const held: number[] = []
  let atMin = true
  let atMax = true
  const ranges = moment.map((number, part) => {
    const most = [9999, 12, new Date(held[0], held[1], 0).getDate(), 23, 59, 59][part]
    const from = atMin ? min[part] : least[part]
    const to = atMax ? Math.min(max[part], most) : most
    held.push(Math.min(Math.max(number, from), to))
    atMin &&= held[part] === from
    atMax &&= held[part] === to
    return { from, to }
  })
  return { moment: held, ranges }
}
