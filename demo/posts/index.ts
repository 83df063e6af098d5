import type { Area } from '../areas.ts'
import im from './im.ts'
import orders from './orders.ts'
import pocket from './pocket.ts'
import { filters, menus, subjects } from './setup.ts'
import talk from './talk.ts'

export default { actions: [im, orders, pocket, talk], filters, menus, subjects } satisfies Area
