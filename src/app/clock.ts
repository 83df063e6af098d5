import { serverNow } from '@/platform/now'

/**
 * The city's clock, by which all times are read and written, wherever the phone is. A moment is a list of six numbers:
 * year, month, day, hour, minute and second.
 */
const ahead = 8 * 3_600_000

/** How a moment is written. A picker offers the parts that its format has. */
export type DateFormat = 'YYYY-MM-DD' | 'YYYY-MM-DD hh:mm' | 'YYYY-MM-DD hh:mm:ss' | 'hh:mm' | 'hh:mm:ss'

const parts = ['YYYY', 'MM', 'DD', 'hh', 'mm', 'ss']
/** The least that each number of a moment can be. */
export const minDateParts = [0, 1, 1, 0, 0, 0]
const epoch = [1970, 1, 1, 0, 0, 0]

/** "05" */
export const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Which numbers of a moment a format writes. */
export const datePartIndexes = (format: DateFormat) => format.split(/\W/).map((part) => parts.indexOf(part))

/**
 * Reads a moment by its digits, whatever stands between them. Parts that the text leaves out are taken from
 * `otherwise`, and so is a month or a day 0.
 */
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
 * The moment at a time in ms since 1970. Until 1991 clocks were put forward in summer: without that, a birthday kept as
 * such a midnight would become the day before. Only the browser's calendar knows these summers, and it is slow.
 */
export function toDateParts(time = serverNow()) {
  const numbersOf = (shown: string) => shown.match(/\d+/g)!.slice(0, 6).map(Number)
  if (time >= Date.UTC(1992, 0)) return numbersOf(new Date(time + ahead).toISOString())
  const shown = new Date(time).toLocaleString('en', { timeZone: 'Asia/Shanghai', hourCycle: 'h23' })
  const [month, day, year, ...rest] = numbersOf(shown)
  return [year, month, day, ...rest]
}

/** A time of the server as text. It comes in seconds since 1970; without one the text is empty. */
export function formatTimestamp(seconds?: number | string, format: DateFormat = 'YYYY-MM-DD hh:mm:ss') {
  const time = new Date(Number(seconds) * 1000).getTime()
  return time ? formatDateParts(toDateParts(time), format) : ''
}

/** Today, or so many days later. */
export const dateInDays = (later = 0) => formatTimestamp(serverNow() / 1000 + later * 86_400, 'YYYY-MM-DD')

/** A moment's text as seconds since 1970. */
export function toTimestamp(text: string) {
  const [year, month, day, ...time] = parseDateParts(text)
  return (Date.UTC(year, month - 1, day, ...time) - ahead) / 1000
}

/** "周五" */
export const weekdayOf = (day: string) => `周${'日一二三四五六'[new Date(toTimestamp(day) * 1000 + ahead).getUTCDay()]}`
