/*
 * Returns the demand filters for type "1", otherwise the service filters.
 */
import type { Module } from './city.ts'
import { filters } from './filters.ts'

export default {
  housekeepSelectInfo: ({ fields }) => filters[fields.type === '1' ? '需求列表' : '服务列表'],
} satisfies Module
