import type { Area } from '../areas.ts'
import { menus } from './setup.ts'

export default { actions: [], menus } satisfies Area
