import type { Area } from '../areas.ts'
import im from './im.ts'
import pocket from './pocket.ts'
import { filters, menus, subjects } from './setup.ts'

export default { actions: [im, pocket], filters, menus, subjects } satisfies Area
