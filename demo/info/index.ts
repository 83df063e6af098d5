import type { Area } from '../areas.ts'
import headline from './headline.ts'
import { notices } from './notices.ts'

export default { actions: [headline], notices } satisfies Area
