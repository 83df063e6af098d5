import { type Id, isOneOf, isYes, nonEmptyRecord } from '@/app/values'

/** What a member has bought to look at others more closely; a list for who never has. */
export type Plan = { type?: Id; end_time_text?: string; surplus_number?: Id } | unknown[] | null

/** How much of it is left; `until` names the day on which it ends. */
export function describePlan(plan: Plan | undefined, until: string) {
  const { type, end_time_text = '', surplus_number = 0 } = nonEmptyRecord(plan) ?? {}
  if (isYes(type)) return `${until}：${end_time_text}`
  if (isOneOf(type, 2)) return `剩余次数：${surplus_number}`
  return isOneOf(type, 3) ? '已过期' : '已失效'
}
