import type { FetchData } from '@/app/load'
import { type LooseList, toArray } from '@/app/values'
import type { Choice } from '@/parts/choices'
import { urlEncode } from '@/platform/query'

/** An industry, a category in it, or a position in a category. `level` is 1, 2 or 3. */
export interface Position extends Choice {
  level?: number
}

/** Returns the entries below `parent` or, without `parent`, the industries. Undefined after a failure. */
export async function loadPositions(fetchData: FetchData, parent?: Position) {
  const level = (parent?.level ?? 0) + 1
  const query = urlEncode({ type: level, pid: parent?.id })
  const reply = await fetchData<LooseList<Position>>(`&p=recruit&do=industryList&${query}`)
  return reply && toArray(reply.data).map((one) => ({ ...one, level }))
}
