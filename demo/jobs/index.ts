import type { Area } from '../areas.ts'
import recruit from './recruit.ts'

export default { actions: [recruit] } satisfies Area
