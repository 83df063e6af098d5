import { ref } from 'vue'
import {
  dateInDays,
  formatDateParts,
  formatTimestamp,
  parseDateParts,
  toDateParts,
  toTimestamp,
  weekdayOf,
} from '@/app/clock'
import { serverNow } from '@/platform/now'
import { withQuery } from '@/platform/query'
import { useOpenPage } from '@/platform/useOpenPage'

/** A stay at a hotel, from the day of arrival to that of departure: "2026-06-12". */
export interface Stay {
  start: string
  end: string
}

const day = 86_400
export const dayAfter = (date: string) => formatTimestamp(toTimestamp(date) + day, 'YYYY-MM-DD')

/** The days of an address, with leading zeros or without. A stay begins tonight at the earliest, and has a night at least. */
export function parseStay(start = '', end = ''): Stay {
  const [first, last] = [start, end].map((text) => formatDateParts(parseDateParts(text), 'YYYY-MM-DD'))
  if (first < dateInDays()) return parseStay(dateInDays(), end)
  return { start: first, end: last > first ? last : dayAfter(first) }
}

/** The one that was chosen last: it holds on all pages until somebody chooses again. */
const stay = ref<Stay>({ start: '', end: '' })

/** A stay to choose on a page. One that began yesterday begins today once the page is shown, or looks for hotels. */
export function useStay(start = stay.value.start, end = stay.value.end) {
  stay.value = parseStay(start, end)
  function skipPastDays() {
    stay.value = parseStay(stay.value.start, stay.value.end)
  }
  useOpenPage().onShow(skipPastDays)
  return { stay, skipPastDays }
}

export const countNights = ({ start, end }: Stay) => (toTimestamp(end) - toTimestamp(start)) / day

/** A day as pages say it, without leading zeros. */
export function dayParts(date: string) {
  const [, month, day] = parseDateParts(date)
  return { month, day, week: weekdayOf(date) }
}

const folder = 'pagesA/hotelhomepage'
export const hotelPages = {
  list: `${folder}/hotellist/hotellist`,
  hotel: `${folder}/Hoteldetails/Hoteldetails`,
  order: `${folder}/hotelconfirmorder/hotelconfirmorder`,
  room: `${folder}/hoteledit/hoteledit`,
}

/** The way to book a room for the nights of a stay. */
export function nightlyBookingUrl(id: string | number, stay: Stay) {
  const [start, end] = [dayParts(stay.start), dayParts(stay.end)]
  const query = {
    id,
    start: start.month,
    startDay: start.day,
    startWeek: start.week,
    endMonth: end.month,
    endDay: end.day,
    endWeek: end.week,
    Days: countNights(stay),
    completestart: stay.start,
    completeend: stay.end,
    roomtype: 1,
  }
  return withQuery(hotelPages.order, query)
}

/** The way to book a room for the next hour. */
export function hourlyBookingUrl(id: string | number) {
  const [start, end] = [0, 3_600_000].map((later) => {
    const moment = toDateParts(serverNow() + later)
    const date = `${moment.slice(0, 3).join('-')} ${formatDateParts(moment, 'hh:mm:ss')}`
    return { time: formatDateParts(moment, 'hh:mm'), date }
  })
  const query = { id, roomtype: 2, starttim: start.time, endtim: end.time, startdate: start.date, enddate: end.date }
  return withQuery(hotelPages.order, query)
}
