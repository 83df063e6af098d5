import { Refusal } from './actions.ts'

export function parseAmount(what: string, text = '') {
  if (!/^\d+(\.\d{0,2})?$/.test(text)) throw new Refusal(`${what}要写成金额，例如 12.50`)
  return Number(text)
}

export function parseCount(what: string, text = '') {
  if (!/^\d+$/.test(text)) throw new Refusal(`${what}要写成整数，例如 20`)
  return Number(text)
}

/** Splits a list such as "a.png,b.png". */
export const splitList = (text = '') => text.split(',').filter(Boolean)

export const decodeBase64 = (text: string) =>
  new TextDecoder().decode(Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0)))

/** The app sends records as JSON, in most cases encoded as Base64. An empty field is an empty list. */
export const parseJson = <T>(text = ''): T => JSON.parse(text.startsWith('[') ? text : decodeBase64(text) || '[]')

/** Returns the form as text, to recognise a request that is repeated after a lost response. */
export const getFormFingerprint = ({ token, ...form }: Record<string, string>) => JSON.stringify(form)
