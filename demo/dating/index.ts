import type { Area } from '../city/area.ts'
import { filters, menus, pages, subjects } from './setup.ts'

export default { actions: [], filters, menus, pages, subjects } satisfies Area
