import type { Area } from '../areas.ts'
import designed from './designed.ts'

export default { actions: [designed] } satisfies Area
