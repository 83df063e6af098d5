import type { Area } from '../city/area.ts'
import { outings } from './outings.ts'
import { menus, pages, subjects } from './setup.ts'

export default { actions: [], goods: outings, menus, pages, subjects } satisfies Area
