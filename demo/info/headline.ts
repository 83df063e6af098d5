import type { Actions } from '../city/actions.ts'
import { filters } from '../platform/filters.ts'

export default { headline: { headlineSelectInfo: () => filters.文章头条 } } satisfies Actions
