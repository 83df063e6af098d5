import { type Ask, signedIn } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { cancel, type Order, place, whenPaid } from '../city/orders.ts'
import { records } from '../city/records.ts'

/** What somebody has handed in to one of the boards: a merchant, a business card, a trip. */
export interface Entry {
  id: number
  mid: number
  state: 'unpaid' | 'checking' | 'refused' | 'open'
  /** The form it came from. */
  form?: string
}

const follows = records(() => new Map<number, Follow>())
for (const plugin of ['yellowpage', 'citycard', 'vehicle']) {
  whenPaid(plugin, (order, city) => follows(city).get(order.id)?.(order))
}

/** What follows the payment; what costs nothing has no order. */
type Follow = (order?: Order) => void

interface Sale {
  plugin: 'yellowpage' | 'citycard' | 'vehicle'
  about: number
  /** What is bought, and in which form. */
  purpose: string
  detail?: string
  price: number
  picture?: string
}

/**
 * Sells something around an entry, and says which order has to be paid. What costs nothing is had at once. Whoever thinks
 * better of it and takes another form has still one order.
 */
export function sell(ask: Ask, { purpose, detail = '', price, ...sale }: Sale, paid: Follow): number | undefined {
  const { city } = ask
  const buyer = signedIn(ask)
  const subject = `${purpose}${detail && `：${detail}`}`
  const waiting = city.orders.find(
    (one) =>
      one.state === 'unpaid' &&
      one.buyer === buyer.mid &&
      one.plugin === sale.plugin &&
      one.about === sale.about &&
      one.subject.startsWith(purpose),
  )
  if (waiting?.subject === subject && waiting.price === price) return waiting.id
  if (waiting) cancel(city, waiting, buyer)
  if (!price) return void paid()
  const order = place(city, buyer, { ...sale, subject, price })
  follows(city).set(order.id, paid)
  return order.id
}

/** Somebody looks at an entry a minute after it was handed in, and refuses what is no use to anybody. */
export function handIn(city: City, entry: Entry, isUseful: () => unknown) {
  entry.state = 'checking'
  city.later(minute, () => {
    if (entry.state === 'checking') entry.state = isUseful() ? 'open' : 'refused'
  })
}

/** Whoever sends a form again, because no answer came, has still made one entry. */
export function madeBefore<E extends Entry>(entries: E[], { mid }: { mid: number }, form: string) {
  return entries.find((one) => one.mid === mid && one.form === form && one.state !== 'open')
}
export const formOf = ({ token, ...fields }: Ask['fields']) => JSON.stringify(fields)
