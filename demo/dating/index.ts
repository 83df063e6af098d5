import type { Area } from '../areas.ts'
import { filters, menus, pages, subjects } from './setup.ts'

export default { actions: [], filters, menus, pages, subjects } satisfies Area
