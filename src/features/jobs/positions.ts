import type { Ask } from '@/app/load'
import { itemsOf, type Loose } from '@/app/values'
import type { Choice } from '@/parts/choices'
import { urlEncode } from '@/platform/query'

/** An industry, a part of one, or a position in that. */
export interface Position extends Choice {
  level?: number
}

/** What lies below a position in their tree, the industries without one; nothing when no answer came. */
export async function positionsBelow(ask: Ask, above?: Position) {
  const level = (above?.level ?? 0) + 1
  const query = urlEncode({ type: level, pid: above?.id })
  const reply = await ask<Loose<Position>>(`&p=recruit&do=industryList&${query}`)
  return reply && itemsOf(reply.data).map((one) => ({ ...one, level }))
}
