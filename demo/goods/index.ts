import type { Area } from '../areas.ts'
import goods from './goods.ts'
import rush from './rush.ts'

export default { actions: [goods, rush] } satisfies Area
