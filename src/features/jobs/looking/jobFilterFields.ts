import type { FilterValues } from '@/parts/lists/filters/panel'

/** What the filters of jobs send, by the names that the list of jobs has for it. */
export const jobFilterFields = ({
  industry: [industry_pid, industry_id, position_id] = ['', '', ''],
  sort = '',
  region = '',
}: FilterValues) => ({
  industry_pid,
  industry_id,
  position_id,
  sort,
  area_id: region,
})
