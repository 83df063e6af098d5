/** Price per night in yuan. Without `max`, the range is open-ended. */
export interface PriceRange {
  min: number
  max?: number
}

/**
 * Has an upper limit, so `isSameRange` matches it with none of the presets, not even the
 * open-ended one.
 */
export const anyPrice: PriceRange = { min: 0, max: 1000 }

export const pricePresets: { title: string; range: PriceRange }[] = [
  { title: '100以下', range: { min: 0, max: 100 } },
  { title: '100-200', range: { min: 100, max: 200 } },
  { title: '200-400', range: { min: 200, max: 400 } },
  { title: '400-700', range: { min: 400, max: 700 } },
  { title: '700-1000', range: { min: 700, max: 1000 } },
  { title: '1000以上', range: { min: 1000 } },
]

/**
 * Compares by value, because equal ranges may be separate objects. Two open-ended ranges match if
 * their `min` is equal.
 */
export const isSameRange = (one: PriceRange, other: PriceRange) => one.min === other.min && one.max === other.max

export const priceRangeText = ({ min, max }: PriceRange) => (max === undefined ? `${min}以上` : `${min}-${max}`)
