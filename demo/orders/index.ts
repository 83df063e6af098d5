import type { Area } from '../areas.ts'
import pay from './pay.ts'

export default { actions: [pay] } satisfies Area
