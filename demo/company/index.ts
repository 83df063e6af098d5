import type { Area } from '../areas.ts'
import company from './company.ts'

export default { actions: [company] } satisfies Area
