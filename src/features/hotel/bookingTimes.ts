import { dateInDays, toTimestamp, twoDigits } from '@/app/clock'
import { serverNow } from '@/platform/now'
import { dayAfter, dayParts, type Stay } from './stay'

/** The same minute an hour later. */
export function oneHourLater(time: string) {
  const [hour, minute] = time.split(':')
  return `${twoDigits((Number(hour) + 1) % 24)}:${minute}`
}

/** From one time of day to when a clock next shows the other. */
export function secondsBetween(start: string, end: string) {
  const seconds = toTimestamp(`1970-01-02 ${end}`) - toTimestamp(`1970-01-02 ${start}`)
  return seconds > 0 ? seconds : seconds + 86_400
}

/** Whether it is too late to come at a time: whoever books at the door may still fill in the form. */
export const isTooLateFor = (moment: number) => moment + 900 <= serverNow() / 1000

/** A time of today; of tomorrow, once that is too late. */
export function nextOccurrence(time: string) {
  const moment = toTimestamp(`${dateInDays()} ${time}`)
  return isTooLateFor(moment) ? moment + 86_400 : moment
}

/**
 * When guests can say that they will come: every half an hour of the first day and of the one after, from now on. Hotels let
 * them in from two in the afternoon, and out by noon: whoever stands at the desk after midnight sees that the next night is meant.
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
