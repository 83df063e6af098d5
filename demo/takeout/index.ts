import type { Area } from '../areas.ts'
import { dishes } from './dishes.ts'

export default { actions: [], goods: dishes } satisfies Area
