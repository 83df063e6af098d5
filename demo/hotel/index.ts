import type { Area } from '../areas.ts'
import { menus, pages } from './setup.ts'

export default { actions: [], menus, pages } satisfies Area
