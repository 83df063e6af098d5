/** Full-width signs are as good as others, and phones put invisible ones around the numbers that they copy. */
const plain = (typed: string) => typed.normalize('NFKC').replace(/[\s\p{Cf}]/gu, '')

/** "¥1,234.50", "1.234,5" and "28。5元": the last sign before one or two digits is the point, those between groups of three fall away. */
function amount(typed: string) {
  const text = plain(typed).replace(/[¥元]/g, '').replaceAll('。', '.')
  const groups = /^(\d*|[1-9]\d{0,2}(?:,\d{3})+(?=\.|$)|[1-9]\d{0,2}(?:\.\d{3})+(?=,))(?:[.,](\d{0,2}))?$/
  const [, whole, part] = (/\d/.test(text) && text.match(groups)) || []
  if (whole === undefined) return typed.trim() && undefined
  return (whole.replace(/\D/g, '') || '0') + (part ? `.${part}` : '')
}

/** "3人" is three, and nobody can have half a piece. What is no number at all may be something else that has digits. */
function whole(typed: string) {
  const read = amount(typed) ?? plain(typed).replace(/^(\d+)\p{Script=Han}$/u, '$1')
  return /^\d+\.\d+$/.test(read) ? undefined : read
}

/** "+86 138-0000-1001" is a mobile phone. Other numbers keep their signs, which may set off an extension. */
function phone(typed: string) {
  const digits = plain(typed)
    .replace(/[()\p{Pd}]/gu, '')
    .replace(/^(?:(?:\+|00)86(?=1[3-9])|86(?=1[3-9]\d{9}$))/, '')
  if (/^1[3-9]\d*$/.test(digits)) return digits.length > 11 ? undefined : digits
  return /^\+?\d*((转|ext\.?)\d*)?$/i.test(digits) ? typed.normalize('NFKC').trim() : undefined
}

/** Of a pasted message the one number that is as long as such codes are. */
function code(typed: string) {
  const digits = plain(typed)
  if (/^\d*$/.test(digits)) return digits
  const found = [...typed.normalize('NFKC').matchAll(/(?:^|[^\d-])(\d{4,8})(?![\d-])/g)]
  return found.length === 1 ? found[0][1] : undefined
}

interface Reading {
  /** What was meant; undefined where that can't be told. */
  read: (typed: string) => string | undefined
  /** What the user is asked for then. */
  wants?: string
}

/** How fields are read, by the keyboard that they ask for or the kind of their content. */
export const readings: Record<string, Reading> = {
  decimal: { read: amount, wants: '请输入数字，最多两位小数' },
  numeric: { read: whole, wants: '请输入整数' },
  tel: { read: phone, wants: '请检查电话号码' },
  'one-time-code': { read: code, wants: '请只输入验证码' },
}
export const asTyped: Reading = { read: (typed) => typed }
