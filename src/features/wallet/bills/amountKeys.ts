const wholeDigits = 9
const decimals = 2

/**
 * Returns the amount after a key press: a digit, "." or "delete". A key that would make the amount invalid is ignored.
 */
export function applyKey(text: string, key: string) {
  if (key === 'delete') return text.slice(0, -1)
  const point = text.indexOf('.')
  if (point >= 0 && (key === '.' || text.length - point > decimals)) return text
  if (text === '0' && key !== '.') return key
  if (point < 0 && text.length >= wholeDigits) return text
  return key === '.' && !text ? text : text + key
}
