import { dayText, minuteText } from '../city/calendar.ts'
import type { Order } from '../city/orders.ts'

/** When a guest comes and leaves: days, or hours of a room that is let by the hour. */
export const stayText = ({ start, end, kind }: NonNullable<Order['stay']>) =>
  kind === 3 ? `${minuteText(start)}-${minuteText(end).slice(11)}` : `${dayText(start)} 至 ${dayText(end)}`
