import type { Area } from '../areas.ts'
import im from './im.ts'

export default { actions: [im] } satisfies Area
