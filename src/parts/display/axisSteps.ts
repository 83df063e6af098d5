const tidy = (value: number) => Number(value.toPrecision(12))

/**
 * Returns the values on an axis in ascending order. If `least` and `most` are given, these are six values with equal
 * distances. Otherwise they are round numbers that cover 0 and all `values`.
 */
export function axisSteps(values: number[], [least, most] = [Number.NaN, Number.NaN]) {
  if (most > least) return Array.from({ length: 6 }, (_, at) => tidy(least + ((most - least) * at) / 5))
  const low = Math.min(0, ...values)
  const high = Math.max(0, ...values) || (low ? 0 : 5)
  const rough = (high - low) / 5
  const power = 10 ** Math.floor(Math.log10(rough))
  const step = power * [1, 2, 5, 10].find((times) => times * power >= rough)!
  const [from, to] = [Math.floor(low / step), Math.ceil(high / step)]
  return Array.from({ length: to - from + 1 }, (_, at) => tidy((from + at) * step))
}
