import type { Area } from '../areas.ts'
import { dishes } from './dishes.ts'
import { filters, pages } from './setup.ts'

export default { actions: [], goods: dishes, filters, pages } satisfies Area
