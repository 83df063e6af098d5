import type { Area } from '../areas.ts'
import citycard from './citycard.ts'

export default { actions: [citycard] } satisfies Area
