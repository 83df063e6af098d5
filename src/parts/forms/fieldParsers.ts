/** Converts full-width characters to normal ones. Removes spaces and the invisible characters around copied numbers. */
const plain = (typed: string) => typed.normalize('NFKC').replace(/[\s\p{Cf}]/gu, '')

/** Other spellings of units and signs, each with its standard form. */
const names: [meant: string, written: RegExp][] = [
  ['', /¥/],
  ['元', /块钱?|圆/],
  ['km', /公里|千米/],
  ['kg', /公斤|千克/],
  ['cm', /厘米|公分/],
  ['m2', /平方米|平方|平米|平/],
  ['时', /小时|h/],
  ['层', /楼/],
  ['-', /地下|负|\p{Pd}|b(?=\d)/u],
  ['.', /。/],
]
const common = (text: string) =>
  names.reduce((all, [meant, written]) => all.replace(written, meant), plain(text).toLowerCase())

/** Words after a number that multiply it. */
const scales: Record<string, number> = { 十: 10, 百: 100, 千: 1000, k: 1000, 万: 10_000, w: 10_000, 亿: 100_000_000 }
/** Measure words after a number, as in 3个 (3 pieces). They don't change the number. */
const counter = /^个?[人位名个件份次张只条台套间盒箱瓶袋包本双杯]$/

/**
 * Reads "1234.5", "1,234.5", "1234,5" and "1.234,5" as the same number. Returns undefined if it is unclear which sign
 * is the decimal point.
 */
function amount(written: string) {
  const hasDot = /^(\d*|[1-9]\d{0,2}(,\d{3})+)(\.\d*)?$/.test(written)
  const hasComma = /^(\d*|[1-9]\d{0,2}(\.\d{3})+),\d{0,2}$/.test(written)
  if (!/\d/.test(written) || !(hasDot || hasComma)) return undefined
  const [whole, part] = written.replace(hasDot ? /,/g : /\./g, '').split(/[.,]/)
  return part ? `${whole || 0}.${part}` : whole
}

/**
 * Parses a number that may be negative, and may have a multiplier such as 万 (10,000). Only the field's own unit may
 * follow.
 */
function number(typed: string, unit: string) {
  const [, sign, written, words] = common(typed).match(/^(-?)([\d.,]*)(.*)$/)!
  const found = amount(written)
  if (found === undefined) return typed.trim() && undefined
  const read = sign + found
  const own = common(unit)
  const fits = (said: string) => own.startsWith(said) || (counter.test(said) && (!own || counter.test(own)))
  if (fits(words)) return read
  // If the unit already begins with a multiplier, such as 万元 (10,000 yuan), "5千" is ambiguous.
  const scale = !scales[own[0]] && fits(words.slice(1)) && scales[words[0]]
  return scale ? String(Number((Number(read) * scale).toFixed(2))) : undefined
}

const unless = (wrong: RegExp, read?: string) => (read !== undefined && wrong.test(read) ? undefined : read)

/**
 * Reads "+86 138-0000-1001（微信同号）" as 13800001001, and the Korean number "010-1234-5678" as 01012345678. Other numbers
 * keep their hyphens, and may have an extension.
 */
function phone(typed: string) {
  const digits = plain(typed).replace(/[()\p{Pd}]/gu, '')
  const [, mobile] = digits.match(/^[^\d+]*(?:(?:\+|00)86|86(?=1[3-9]\d{9}\D*$))?(1[3-9]\d*)\D*$/) ?? []
  if (mobile) return unless(/.{12}/, mobile)
  const other = typed
    .normalize('NFKC')
    .replace(/^[^\d(+]+|\D+$|\p{Cf}/gu, '')
    .replace(/(\d)[\s\p{Pd}]+(?=\d)/gu, '$1-')
    .replace(/\s/g, '')
  if (!other) return typed.trim() && undefined
  if (/^010-\d{4}-\d{4}$/.test(other)) return digits
  const isOne = /^\+?(\(\d+\))?[\d-]+((转|ext\.?)\d+)?$/i.test(other) && !/^\D*(86)?1[3-9]/.test(digits)
  return isOne ? other : undefined
}
/** Whether this is a complete Chinese mobile number. */
export const isMobileNumber = (number?: string | number | null) => /^1[3-9]\d{9}$/.test(String(number))
/** Foreign numbers with 11 digits, such as Korean ones, are also valid. */
export const hasPhoneLength = (number: string) => number.length === 11

/** Returns the code from a pasted message: the only number in it with 4 to 8 digits. */
function code(typed: string) {
  const digits = plain(typed)
  if (/^\d*$/.test(digits)) return digits
  const found = [...typed.normalize('NFKC').matchAll(/(?:^|[^\d-])(\d{4,8})(?![\d-])/g)]
  return found.length === 1 ? found[0][1] : undefined
}

interface FieldParser {
  /** Returns the parsed value, or undefined if the text is unclear. */
  read: (typed: string, unit: string) => string | undefined
  /** The hint for the user if the text can't be parsed. */
  hint?: string
  hintNamesUnit?: true
}

const money: FieldParser = {
  read: (typed, unit) => unless(/^-|\.\d{3}/, number(typed, unit || '元')),
  hint: '请输入数字，最多两位小数',
  hintNamesUnit: true,
}
const measure: FieldParser = { read: number, hint: '请输入数字', hintNamesUnit: true }
const whole: FieldParser = {
  read: (typed, unit) => unless(/^-|\./, number(typed, unit)),
  hint: '请输入整数',
  hintNamesUnit: true,
}
const words: FieldParser = { read: (typed) => typed.trim() }
const secret: FieldParser = { read: (typed) => typed }

/** The parsers for the values of `autocomplete`, `inputmode`, `type` and `autocapitalize`. */
const parsers: Record<string, FieldParser> = {
  // Users may type card numbers in groups, as banks print them.
  'cc-number': { read: (typed) => plain(typed).replace(/\p{Pd}/gu, '') },
  'one-time-code': { read: code, hint: '请只输入验证码' },
  'new-password': secret,
  password: secret,
  tel: { read: phone, hint: '请检查电话号码' },
  numeric: whole,
  decimal: money,
  // `inputmode="text"` is for numbers that may be negative, such as a floor. The number keyboard of iPhones has no
  // minus.
  text: measure,
  // `autocapitalize="characters"` is for numbers that contain letters, such as identity card numbers.
  characters: { read: plain },
}

export function parserFor(field: Record<string, unknown>, unit = '') {
  const said = [field.autocomplete, field.inputmode, field.type, field.autocapitalize]
  const found = said.flatMap((one) => parsers[String(one)] ?? [])[0] ?? words
  const { read, hint, hintNamesUnit } = found === money && unit && !unit.startsWith('元') ? measure : found
  return { read: (typed: string) => read(typed, unit), hint: hintNamesUnit && unit ? `${hint}，单位是${unit}` : hint }
}

/** Returns the unit that a title or a placeholder names in brackets, as in "请输入价格(元)". */
export const unitInLabel = (text: unknown) => String(text).match(/[(（]([^()（）]+)[)）]$/)?.[1]
