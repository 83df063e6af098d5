import type { Filter } from '@/parts/lists/filters/panel'

/** What the filters of jobs send, by the names that the list of jobs has for it. */
export const narrowed = ({
  industry: [industry_pid, industry_id, position_id] = ['', '', ''],
  sort = '',
  region = '',
}: Filter) => ({
  industry_pid,
  industry_id,
  position_id,
  sort,
  area_id: region,
})
