import { type Id, isOneOf, type LooseList } from '@/app/values'
import { numberedChoices } from '@/parts/choices'

/** A service in a list. Which fields it has depends on the list. */
export interface Service {
  id: Id
  /** Service id, in lists whose items have their own `id`. */
  pid?: Id
  /** Id of the store, or of the provider's entry. */
  objid?: Id
  logo?: string
  title?: string
  name?: string
  catearray?: LooseList<string>
  label?: LooseList<string>
  /** Formatted price. */
  price?: Id
  salenum?: Id
  status?: Id
  /** Why the platform refused the service. */
  reason?: string
}

export const priceTypes = numberedChoices('面议 预约金 实价', 0)

interface Priced {
  pricetype?: Id
  price?: Id
  price_text?: string
  unit?: string
}

/** Returns a text such as "预约金¥50/次" (deposit of ¥50 per visit). */
export function formatServicePrice({ pricetype, price = '', price_text = '', unit }: Priced) {
  const sign = isOneOf(pricetype, 1) ? '预约金¥' : isOneOf(pricetype, 2) ? '¥' : ''
  return `${isOneOf(pricetype, 0) ? price_text : sign + price}${unit ? `/${unit}` : ''}`
}

export const ratingText = (stars?: Id) => (Number(stars) >= 4 ? '好评' : Number(stars) === 3 ? '中评' : '差评')
