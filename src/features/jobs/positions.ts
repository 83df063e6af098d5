import type { Ask } from '@/app/load'
import { type LooseList, toArray } from '@/app/values'
import type { Choice } from '@/parts/choices'
import { urlEncode } from '@/platform/query'

/** An industry, a part of one, or a position in that. */
export interface Position extends Choice {
  level?: number
}

/** What lies below a position in their tree, the industries without one; nothing when no answer came. */
export async function loadPositions(ask: Ask, parent?: Position) {
  const level = (parent?.level ?? 0) + 1
  const query = urlEncode({ type: level, pid: parent?.id })
  const reply = await ask<LooseList<Position>>(`&p=recruit&do=industryList&${query}`)
  return reply && toArray(reply.data).map((one) => ({ ...one, level }))
}
