import type { Area } from '../areas.ts'
import { outings } from './outings.ts'

export default { actions: [], goods: outings } satisfies Area
