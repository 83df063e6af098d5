import type { Area } from '../city/area.ts'
import { menus, pages } from './setup.ts'

export default { actions: [], menus, pages } satisfies Area
