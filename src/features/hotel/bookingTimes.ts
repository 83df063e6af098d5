import { dateInDays, toTimestamp, twoDigits } from '@/app/clock'
import { serverNow } from '@/platform/now'
import { dayAfter, dayParts, type Stay } from './stay'

export function oneHourLater(time: string) {
  const [hour, minute] = time.split(':')
  return `${twoDigits((Number(hour) + 1) % 24)}:${minute}`
}

/** Returns the seconds from `start` to `end`. If `end` isn't later than `start`, it is on the next day. */
export function secondsBetween(start: string, end: string) {
  const seconds = toTimestamp(`1970-01-02 ${end}`) - toTimestamp(`1970-01-02 ${start}`)
  return seconds > 0 ? seconds : seconds + 86_400
}

/** A time can still be booked for 15 minutes after it has passed, for guests who book at the hotel's door. */
export const isTooLateFor = (moment: number) => moment + 900 <= serverNow() / 1000

/** Returns the timestamp of a time of day: today's or, if that is too late, tomorrow's. */
export function nextOccurrence(time: string) {
  const moment = toTimestamp(`${dateInDays()} ${time}`)
  return isTooLateFor(moment) ? moment + 86_400 : moment
}

/**
 * Returns the arrival times to choose from: the remaining half hours between 01:00 and 23:30 of the first and the
 * second day. Check-in starts at 14:00, check-out ends at 12:00. A guest who books after midnight finds no time before
 * 14:00, and so sees that the booking is for the coming night.
 */
export function arrivalOptions({ start, end }: Stay) {
  const [opens, closes] = [toTimestamp(`${start} 14:00`), toTimestamp(`${end} 12:00`)]
  const isOffered = (moment: number) => moment >= opens && moment < closes && moment * 1000 > serverNow()
  const times = Array.from({ length: 46 }, (_, at) => `${twoDigits(Math.floor(at / 2) + 1)}:${at % 2 ? '30' : '00'}`)
  return [start, dayAfter(start)]
    .map((date) => {
      const { month, day } = dayParts(date)
      const name = `${month}月${day}日`
      const left = times.filter((time) => isOffered(toTimestamp(`${date} ${time}`)))
      return { id: name, name, children: left.map((time) => ({ id: time, name: time })) }
    })
    .filter(({ children }) => children.length)
}
