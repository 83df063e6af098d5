import type { Area } from '../areas.ts'
import designed from './designed.ts'
import { menus, pages } from './setup.ts'

export default { actions: [designed], menus, pages } satisfies Area
