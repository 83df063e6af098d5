import type { Area } from '../city/area.ts'
import headline from './headline.ts'
import help from './help.ts'
import { notices } from './notices.ts'
import { menus, subjects } from './setup.ts'

export default { actions: [headline, help], notices, menus, subjects } satisfies Area
