/*
 * Translates chosen filters into the request fields of the job list, empty when unset.
 */
import type { FilterValues } from '@/parts/lists/filters/panel'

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
