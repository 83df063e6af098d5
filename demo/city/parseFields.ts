import { Refusal } from './actions.ts'

export function parseAmount(what: string, text = '') {
  if (!/^\d+(\.\d{0,2})?$/.test(text)) throw new Refusal(`${what}要写成金额，例如 12.50`)
  return Number(text)
}

export function parseCount(what: string, text = '') {
  if (!/^\d+$/.test(text)) throw new Refusal(`${what}要写成整数，例如 20`)
  return Number(text)
}

/** The app sends lists of records as JSON, in most cases encoded as Base64. */
export function parseJsonList<T>(text = ''): T[] {
  if (!text || text.startsWith('[')) return JSON.parse(text || '[]')
  return JSON.parse(new TextDecoder().decode(Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0))))
}
