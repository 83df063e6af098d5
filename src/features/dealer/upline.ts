import type { usePage } from '@/app/usePage'
import { type LooseList, toArray, type Value } from '@/app/values'
import { urlEncode } from '@/platform/query'

/** The dealer who invited a member. */
export interface Upline {
  id: Value
  nickname?: string
  avatar?: string
}

/** Finds dealers by nickname or member id. */
export async function findUplines(keyword: string, fetchData: ReturnType<typeof usePage>['fetchData']) {
  const reply = await fetchData<LooseList<Upline>>(`&p=distribution&do=choselead&${urlEncode({ keyword })}`)
  return reply && toArray(reply.data)
}
