import type { Area } from '../city/area.ts'

export default { actions: [] } satisfies Area
