import { fromBase64 } from '@/app/base64'
import type { Id } from '@/app/values'

/** Lines of the cart that are to be ordered, by their store. */
export interface SelectedLines {
  sid: Id
  cartid: Id[]
}

/** What a link has brought along; nothing when it can't be read. Whatever else is in there, such as a remark, nobody has seen. */
export function parseSelection(text: string): SelectedLines[] {
  try {
    return JSON.parse(fromBase64(text)).map(({ sid, cartid }: SelectedLines) => ({ sid, cartid }))
  } catch {
    return []
  }
}
