import { isOneOf, isYes, nonEmptyRecord, type Value } from '@/app/values'

/** With a plan, members can unlock other profiles. An empty list means that the member never had a plan. */
export type Plan = { type?: Value; end_time_text?: string; surplus_number?: Value } | unknown[] | null

/** Returns the remaining days or uses. `until` is the label of the end date. */
export function describePlan(plan: Plan | undefined, until: string) {
  const { type, end_time_text = '', surplus_number = 0 } = nonEmptyRecord(plan) ?? {}
  if (isYes(type)) return `${until}：${end_time_text}`
  if (isOneOf(type, 2)) return `剩余次数：${surplus_number}`
  return isOneOf(type, 3) ? '已过期' : '已失效'
}
