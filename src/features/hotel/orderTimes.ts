import { dayText, secondsOf, twoDigits } from '@/app/clock'
import { timeNow } from '@/platform/now'
import { dayAfter, type Stay, saidDay } from './stay'

/** The same minute an hour later. */
export function hoursAfter(time: string) {
  const [hour, minute] = time.split(':')
  return `${twoDigits((Number(hour) + 1) % 24)}:${minute}`
}

/** From one time of day to when a clock next shows the other. */
export function secondsBetween(start: string, end: string) {
  const seconds = secondsOf(`1970-01-02 ${end}`) - secondsOf(`1970-01-02 ${start}`)
  return seconds > 0 ? seconds : seconds + 86_400
}

/** Whether it is too late to come at a time: whoever books at the door may still fill in the form. */
export const isMissed = (moment: number) => moment + 900 <= timeNow() / 1000

/** A time of today; of tomorrow, once that is too late. */
export function comingTime(time: string) {
  const moment = secondsOf(`${dayText()} ${time}`)
  return isMissed(moment) ? moment + 86_400 : moment
}

/**
 * When guests can say that they will come: every half an hour of the first day and of the one after, from now on. Hotels let
 * them in from two in the afternoon, and out by noon: whoever stands at the desk after midnight sees that the next night is meant.
 */
export function arrivals({ start, end }: Stay) {
  const [opens, closes] = [secondsOf(`${start} 14:00`), secondsOf(`${end} 12:00`)]
  const isOffered = (moment: number) => moment >= opens && moment < closes && moment * 1000 > timeNow()
  const times = Array.from({ length: 46 }, (_, at) => `${twoDigits(Math.floor(at / 2) + 1)}:${at % 2 ? '30' : '00'}`)
  return [start, dayAfter(start)]
    .map((date) => {
      const { month, day } = saidDay(date)
      const name = `${month}月${day}日`
      const left = times.filter((time) => isOffered(secondsOf(`${date} ${time}`)))
      return { id: name, name, children: left.map((time) => ({ id: time, name: time })) }
    })
    .filter(({ children }) => children.length)
}
