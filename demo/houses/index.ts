import type { Area } from '../city/area.ts'
import { menus } from './setup.ts'

export default { actions: [], menus } satisfies Area
