import type { FilterValues } from '@/parts/lists/filters/panel'

/** Returns the selected filters under the field names of the job list's request. */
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
