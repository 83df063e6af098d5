import type { Area } from '../areas.ts'
import headline from './headline.ts'

export default { actions: [headline] } satisfies Area
