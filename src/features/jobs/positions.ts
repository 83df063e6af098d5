import { usePage } from '@/app/page'
import { itemsOf, type Loose } from '@/app/values'
import type { Choice } from '@/parts/choices'
import { urlEncode } from '@/platform/query'

/** An industry, a part of one, or a position in that. */
export interface Position extends Choice {
  level?: number
}

/** The tree of positions: gives what lies below one of them, the industries without one; nothing when no answer came. */
export function usePositions() {
  const page = usePage()
  return async (above?: Position) => {
    const level = (above?.level ?? 0) + 1
    const query = urlEncode({ type: level, pid: above?.id })
    const reply = await page.ask<Loose<Position>>(`&p=recruit&do=industryList&${query}`)
    return reply && itemsOf(reply.data).map((one) => ({ ...one, level }))
  }
}
