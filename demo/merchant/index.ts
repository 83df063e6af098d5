import type { Area } from '../areas.ts'

export default { actions: [] } satisfies Area
