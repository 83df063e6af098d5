import { type Id, type Loose, same } from '@/app/values'
import { numbered } from '@/parts/choices'

/** A service in a list. Which fields it has depends on the list. */
export interface Service {
  id: Id
  /** The service itself, where rows have ids of their own. */
  pid?: Id
  /** Its provider: a store, or a neighbour's entry. */
  objid?: Id
  logo?: string
  title?: string
  name?: string
  catearray?: Loose<string>
  label?: Loose<string>
  /** As it is shown. */
  price?: Id
  salenum?: Id
  status?: Id
  /** Why it was refused. */
  reason?: string
}

/** How a service is paid, by the number that the server gives it. */
export const priceTypes = numbered('面议 预约金 实价', 0)

interface Priced {
  pricetype?: Id
  price?: Id
  price_text?: string
  unit?: string
}

/** "预约金¥50/次" */
export function priceLine({ pricetype, price = '', price_text = '', unit }: Priced) {
  const sign = same(pricetype, 1) ? '预约金¥' : same(pricetype, 2) ? '¥' : ''
  return `${same(pricetype, 0) ? price_text : sign + price}${unit ? `/${unit}` : ''}`
}

/** Stars in a word. */
export const verdict = (stars?: Id) => (Number(stars) >= 4 ? '好评' : Number(stars) === 3 ? '中评' : '差评')
