import { twoDigits } from '@/parts/display/countdown'
import { urlEncode } from '@/platform/query'

/** A stay at a hotel, from the day of arrival to that of departure: "2026-06-12". Days are those of the city. */
export interface Stay {
  start: string
  end: string
}

const day = 86_400_000
/** The city's clock is so far ahead of the world's. */
const ahead = day / 3

export const today = () => new Date(Date.now() + ahead).toISOString().slice(0, 10)
export const dayAfter = (date: string) => new Date(Date.parse(date) + day).toISOString().slice(0, 10)
export const tonight = (): Stay => ({ start: today(), end: dayAfter(today()) })

/** "2026-6-2" as "2026-06-02". */
export const padded = (date: string) =>
  date
    .split('-')
    .map((part) => twoDigits(Number(part)))
    .join('-')

/** The days of an address, with leading zeros or without; tonight where they are missing or gone by. */
export function readStay(start = '', end = ''): Stay {
  const [first, last] = [start, end].map(padded)
  const valid = [first, last].every((text) => Date.parse(text) > 0)
  return valid && first >= today() && last > first ? { start: first, end: last } : tonight()
}

export const nightsOf = ({ start, end }: Stay) => Math.round((Date.parse(end) - Date.parse(start)) / day)

/** A day as pages say it, without leading zeros. */
export function saidDay(date: string) {
  const [, month, dayOfMonth] = date.split('-').map(Number)
  return { month, day: dayOfMonth, week: `周${'日一二三四五六'[new Date(date).getUTCDay()]}` }
}

/** A moment in the city in seconds since 1970. */
export const secondsAt = (date: string, time = '00:00') => (Date.parse(`${date}T${time}Z`) - ahead) / 1000

const hotelPages = 'pagesA/hotelhomepage'
export const pages = {
  list: `${hotelPages}/hotellist/hotellist`,
  hotel: `${hotelPages}/Hoteldetails/Hoteldetails`,
  order: `${hotelPages}/hotelconfirmorder/hotelconfirmorder`,
  room: `${hotelPages}/hoteledit/hoteledit`,
}

/** The way to book a room for the nights of a stay. */
export function nightsUrl(id: string | number, stay: Stay) {
  const [start, end] = [saidDay(stay.start), saidDay(stay.end)]
  const query = {
    id,
    start: start.month,
    startDay: start.day,
    startWeek: start.week,
    endMonth: end.month,
    endDay: end.day,
    endWeek: end.week,
    Days: nightsOf(stay),
    completestart: stay.start,
    completeend: stay.end,
    roomtype: 1,
  }
  return `${pages.order}?${urlEncode(query)}`
}

/** The way to book a room for the next hour. */
export function hourUrl(id: string | number) {
  const [start, end] = [0, day / 24].map((later) => {
    const moment = new Date(Date.now() + ahead + later).toISOString()
    const [year, month, dayOfMonth] = moment.slice(0, 10).split('-').map(Number)
    return { time: moment.slice(11, 16), date: `${year}-${month}-${dayOfMonth} ${moment.slice(11, 19)}` }
  })
  const query = { id, roomtype: 2, starttim: start.time, endtim: end.time, startdate: start.date, enddate: end.date }
  return `${pages.order}?${urlEncode(query)}`
}
