import { fromBase64 } from '@/app/base64'
import type { Value } from '@/app/values'

/** The selected cart lines of one store. */
interface SelectedLines {
  sid: Value
  cartid: Value[]
}

/**
 * Reads the selection from the page's address. Other fields in it, such as a remark, are dropped: the user can't see
 * them.
 */
export function parseSelection(text: string): SelectedLines[] {
  try {
    return JSON.parse(fromBase64(text)).map(({ sid, cartid }: SelectedLines) => ({ sid, cartid }))
  } catch {
    return []
  }
}
