import type { Area } from '../areas.ts'
import im from './im.ts'
import pocket from './pocket.ts'

export default { actions: [im, pocket] } satisfies Area
