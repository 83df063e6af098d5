import type { Area } from '../city/area.ts'
import citycard from './citycard.ts'
import rides from './rides.ts'
import { filters, menus, pages, subjects } from './setup.ts'

export default { actions: [citycard, rides], filters, menus, pages, subjects } satisfies Area
