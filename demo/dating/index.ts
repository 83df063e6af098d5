import type { Area } from '../city/area.ts'
import people from './people.ts'
import { filters, menus, pages, subjects } from './setup.ts'

export default { actions: [people], filters, menus, pages, subjects } satisfies Area
