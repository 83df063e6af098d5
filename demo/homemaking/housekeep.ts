import type { Actions } from '../city/actions.ts'
import { filters } from '../platform/filters.ts'

export default {
  housekeep: {
    housekeepSelectInfo: ({ fields }) => filters[fields.type === '1' ? '需求列表' : '服务列表'],
  },
} satisfies Actions
