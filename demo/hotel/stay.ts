import { day, formatDate, formatDateTime, hour, startOfDay } from '../city/calendar.ts'
import { roundToCents } from '../city/money.ts'
import { countPieces, type Order } from '../city/orders.ts'

export const getCancelTerms = (kind: number) =>
  kind === 3 ? '入住前可以免费取消。' : '入住前一天 18:00 以前可以免费取消。\n之后取消收第一晚房费。'

/** Returns the fee for cancelling this number of rooms now, by the terms above. The deposit is always refunded. */
export function calculateCancelFee({ stay, ...order }: Order, now: number, rooms: number) {
  if (!stay || stay.kind === 3 || now < startOfDay(stay.start) - 6 * hour) return 0
  const nights = Math.ceil((stay.end - stay.start) / day - 0.001)
  return roundToCents(
    rooms * Math.min(order.lines[0].price / nights, (order.price - stay.deposit) / countPieces(order)),
  )
}

/** Returns the days of a stay or, for an hourly room, its times. */
export const formatStay = ({ start, end, kind }: NonNullable<Order['stay']>) =>
  kind === 3
    ? `${formatDateTime(start)}-${formatDateTime(end).slice(11)}`
    : `${formatDate(start)} 至 ${formatDate(end)}`
