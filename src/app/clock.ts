import { serverNow } from '@/platform/now'

/** Offset of the city's time zone from UTC, in ms. All times use this time zone, wherever the phone is. */
const utcOffset = 8 * 3_600_000

export type DateFormat = 'YYYY-MM-DD' | 'YYYY-MM-DD hh:mm' | 'YYYY-MM-DD hh:mm:ss' | 'hh:mm' | 'hh:mm:ss'

/** In this file, a `moment` is a list of six numbers, in this order. */
const parts = ['YYYY', 'MM', 'DD', 'hh', 'mm', 'ss']
export const minDateParts = [0, 1, 1, 0, 0, 0]
const epoch = [1970, 1, 1, 0, 0, 0]

export const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Returns the positions of the format's parts in a moment, such as 3 and 4 for "hh:mm". */
export const datePartIndexes = (format: DateFormat) => format.split(/\W/).map((part) => parts.indexOf(part))

/** Parses a date or time with any separators. Missing parts, and months and days of 0, are taken from `otherwise`. */
export function parseDateParts(text: string, otherwise = epoch, format: DateFormat = 'YYYY-MM-DD hh:mm:ss') {
  const numbers = text.match(/\d+/g) ?? []
  const first = datePartIndexes(format)[0]
  return otherwise.map((number, part) => {
    const written = Number(numbers[part - first] ?? -1)
    return written < minDateParts[part] ? number : written
  })
}

export const formatDateParts = (moment: number[], format: DateFormat) =>
  format.replace(/[a-z]+/gi, (part) => twoDigits(moment[parts.indexOf(part)]))

/**
 * Converts a time in ms since 1970 to a moment. China had daylight saving time until 1991. If this function ignored
 * that, a birthday stored as midnight in such a summer would become the day before. `toLocaleString` knows these
 * summers, but it is slow, so newer times don't use it.
 */
export function toDateParts(time = serverNow()) {
  const numbersOf = (shown: string) => shown.match(/\d+/g)!.slice(0, 6).map(Number)
  if (time >= Date.UTC(1992, 0)) return numbersOf(new Date(time + utcOffset).toISOString())
  const shown = new Date(time).toLocaleString('en', { timeZone: 'Asia/Shanghai', hourCycle: 'h23' })
  const [month, day, year, ...rest] = numbersOf(shown)
  return [year, month, day, ...rest]
}

/** Formats a server time, which is in seconds since 1970. Returns an empty text if there is no time. */
export function formatTimestamp(seconds?: number | string, format: DateFormat = 'YYYY-MM-DD hh:mm:ss') {
  const time = new Date(Number(seconds) * 1000).getTime()
  return time ? formatDateParts(toDateParts(time), format) : ''
}

export const dateInDays = (later = 0) => formatTimestamp(serverNow() / 1000 + later * 86_400, 'YYYY-MM-DD')

/** Returns seconds since 1970. */
export function toTimestamp(text: string) {
  const [year, month, day, ...time] = parseDateParts(text)
  return (Date.UTC(year, month - 1, day, ...time) - utcOffset) / 1000
}

/** Returns the weekday, such as "周五" (Friday). */
export const weekdayOf = (day: string) =>
  `周${'日一二三四五六'[new Date(toTimestamp(day) * 1000 + utcOffset).getUTCDay()]}`
