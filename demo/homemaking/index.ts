import type { Area } from '../city/area.ts'
import housekeep from './housekeep.ts'
import { menus, pages, subjects } from './setup.ts'

export default { actions: [housekeep], menus, pages, subjects } satisfies Area
