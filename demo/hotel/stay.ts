import { day, dayText, hour, minuteText, timeAt } from '../city/calendar.ts'
import { cents } from '../city/money.ts'
import { type Order, piecesOf } from '../city/orders.ts'

/** What guests read before they book, by the hour or by the night. */
export const cancelTerms = (kind: number) =>
  kind === 3 ? '入住前可以免费取消。' : '入住前一天 18:00 以前可以免费取消。\n之后取消收第一晚房费。'

/** What a hotel keeps by these terms of so many rooms that are cancelled now; never of the deposit. */
export function cancelFee({ stay, ...order }: Order, now: number, rooms: number) {
  if (!stay || stay.kind === 3 || now < timeAt(dayText(stay.start)) - 6 * hour) return 0
  const nights = Math.ceil((stay.end - stay.start) / day - 0.001)
  return cents(rooms * Math.min(order.lines[0].price / nights, (order.price - stay.deposit) / piecesOf(order)))
}

/** When a guest comes and leaves: days, or hours of a room that is let by the hour. */
export const stayText = ({ start, end, kind }: NonNullable<Order['stay']>) =>
  kind === 3 ? `${minuteText(start)}-${minuteText(end).slice(11)}` : `${dayText(start)} 至 ${dayText(end)}`
