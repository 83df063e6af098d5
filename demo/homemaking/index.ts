import type { Area } from '../areas.ts'
import housekeep from './housekeep.ts'

export default { actions: [housekeep] } satisfies Area
