import { ref } from 'vue'
import { dayText, momentOf, readMoment, secondsOf, timeText, weekdayOf, writeMoment } from '@/app/clock'
import { timeNow } from '@/platform/now'
import { withQuery } from '@/platform/query'
import { useOpenPage } from '@/platform/useOpenPage'

/** A stay at a hotel, from the day of arrival to that of departure: "2026-06-12". */
export interface Stay {
  start: string
  end: string
}

const day = 86_400
export const dayAfter = (date: string) => timeText(secondsOf(date) + day, 'YYYY-MM-DD')

/** The days of an address, with leading zeros or without. A stay begins tonight at the earliest, and has a night at least. */
export function readStay(start = '', end = ''): Stay {
  const [first, last] = [start, end].map((text) => writeMoment(readMoment(text), 'YYYY-MM-DD'))
  if (first < dayText()) return readStay(dayText(), end)
  return { start: first, end: last > first ? last : dayAfter(first) }
}

/** The one that was chosen last: it holds on all pages until somebody chooses again. */
const stay = ref<Stay>({ start: '', end: '' })

/** A stay to choose on a page. One that began yesterday begins today once the page is shown, or looks for hotels. */
export function useStay(start = stay.value.start, end = stay.value.end) {
  stay.value = readStay(start, end)
  function moveOn() {
    stay.value = readStay(stay.value.start, stay.value.end)
  }
  useOpenPage().onShow(moveOn)
  return { stay, moveOn }
}

export const nightsOf = ({ start, end }: Stay) => (secondsOf(end) - secondsOf(start)) / day

/** A day as pages say it, without leading zeros. */
export function saidDay(date: string) {
  const [, month, day] = readMoment(date)
  return { month, day, week: weekdayOf(date) }
}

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
  return withQuery(pages.order, query)
}

/** The way to book a room for the next hour. */
export function hourUrl(id: string | number) {
  const [start, end] = [0, 3_600_000].map((later) => {
    const moment = momentOf(timeNow() + later)
    const date = `${moment.slice(0, 3).join('-')} ${writeMoment(moment, 'hh:mm:ss')}`
    return { time: writeMoment(moment, 'hh:mm'), date }
  })
  const query = { id, roomtype: 2, starttim: start.time, endtim: end.time, startdate: start.date, enddate: end.date }
  return withQuery(pages.order, query)
}
