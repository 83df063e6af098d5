import { isOneOf, type LooseList, type Value } from '@/app/values'
import { numberedChoices } from '@/parts/choices'

/** A service in a list. Which fields it has depends on the list. */
export interface Service {
  id: Value
  /** Service id, in lists whose items have their own `id`. */
  pid?: Value
  /** Id of the store, or of the provider's entry. */
  objid?: Value
  logo?: string
  title?: string
  name?: string
  catearray?: LooseList<string>
  label?: LooseList<string>
  /** Formatted price. */
  price?: Value
  salenum?: Value
  status?: Value
  /** Why the platform refused the service. */
  reason?: string
}

export const priceTypes = numberedChoices('面议 预约金 实价', 0)

interface Priced {
  pricetype?: Value
  price?: Value
  price_text?: string
  unit?: string
}

/** Returns a text such as "预约金¥50/次" (deposit of ¥50 per visit). */
export function formatServicePrice({ pricetype, price = '', price_text = '', unit }: Priced) {
  const sign = isOneOf(pricetype, 1) ? '预约金¥' : isOneOf(pricetype, 2) ? '¥' : ''
  return `${isOneOf(pricetype, 0) ? price_text : sign + price}${unit ? `/${unit}` : ''}`
}

export const ratingText = (stars?: Value) => (Number(stars) >= 4 ? '好评' : Number(stars) === 3 ? '中评' : '差评')
