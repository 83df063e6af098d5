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

/** Days of arrival and departure, such as "2026-06-12". */
export interface Stay {
  start: string
  end: string
}

const day = 86_400
export const dayAfter = (date: string) => formatTimestamp(toTimestamp(date) + day, 'YYYY-MM-DD')

/**
 * Reads the days from a page's address, with or without leading zeros. A stay begins today at the earliest, and has at
 * least one night.
 */
export function parseStay(start = '', end = ''): Stay {
  const [first, last] = [start, end].map((text) => formatDateParts(parseDateParts(text), 'YYYY-MM-DD'))
  if (first < dateInDays()) return parseStay(dateInDays(), end)
  return { start: first, end: last > first ? last : dayAfter(first) }
}

/** The last selected stay. All pages share it. */
const stay = ref<Stay>({ start: '', end: '' })

/**
 * Returns the shared stay. If its first day has passed, the stay is changed to begin today, each time the page is shown
 * or `skipPastDays` is called.
 */
export function useStay(start = stay.value.start, end = stay.value.end) {
  stay.value = parseStay(start, end)
  function skipPastDays() {
    stay.value = parseStay(stay.value.start, stay.value.end)
  }
  useOpenPage().onShow(skipPastDays)
  return { stay, skipPastDays }
}

export const countNights = ({ start, end }: Stay) => (toTimestamp(end) - toTimestamp(start)) / day

/** Returns month and day without leading zeros, as pages show them. */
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

/** Returns the address that books the room for one hour from now. */
export function hourlyBookingUrl(id: string | number) {
  const [start, end] = [0, 3_600_000].map((later) => {
    const moment = toDateParts(serverNow() + later)
    const date = `${moment.slice(0, 3).join('-')} ${formatDateParts(moment, 'hh:mm:ss')}`
    return { time: formatDateParts(moment, 'hh:mm'), date }
  })
  const query = { id, roomtype: 2, starttim: start.time, endtim: end.time, startdate: start.date, enddate: end.date }
  return withQuery(hotelPages.order, query)
}
