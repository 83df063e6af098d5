import type { Area } from '../areas.ts'
import cities from './cities.ts'

export default { actions: [cities] } satisfies Area
