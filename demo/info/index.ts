import type { Area } from '../areas.ts'
import headline from './headline.ts'
import { notices } from './notices.ts'
import { menus, subjects } from './setup.ts'

export default { actions: [headline], notices, menus, subjects } satisfies Area
