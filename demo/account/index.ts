import type { Area } from '../areas.ts'
import member from './member.ts'

export default { actions: [member] } satisfies Area
