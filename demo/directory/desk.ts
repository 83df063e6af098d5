import { type Ask, signedIn } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { place, whenPaid } from '../city/orders.ts'
import { records } from '../city/records.ts'

/** What somebody has handed in to one of the boards: a merchant, a business card, a trip. */
export interface Entry {
  id: number
  mid: number
  state: 'unpaid' | 'checking' | 'refused' | 'open'
  /** The form it came from. */
  form?: string
}

const follows = records(() => new Map<number, () => void>())
for (const plugin of ['yellowpage', 'citycard', 'vehicle']) {
  whenPaid(plugin, ({ id }, city) => follows(city).get(id)?.())
}

interface Sale {
  plugin: 'yellowpage' | 'citycard' | 'vehicle'
  about: number
  subject: string
  price: number
  picture?: string
}

/** Sells something around an entry, and says which order has to be paid. What costs nothing is had at once. */
export function sell({ city, ...ask }: Ask, { price, ...sale }: Sale, paid: () => void): number | undefined {
  const buyer = signedIn({ city, ...ask })
  if (!price) return void paid()
  const known = city.orders.find(
    (one) =>
      one.buyer === buyer.mid &&
      one.state === 'unpaid' &&
      one.plugin === sale.plugin &&
      one.subject === sale.subject &&
      one.about === sale.about,
  )
  const order = known ?? place(city, buyer, { ...sale, price })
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
