import type { Area } from '../city/area.ts'
import recruit from './recruit.ts'
import { filters, menus } from './setup.ts'

export default { actions: [recruit], filters, menus } satisfies Area
