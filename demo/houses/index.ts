import type { Area } from '../city/area.ts'
import { agencies, agents } from './agencies.ts'
import { menus } from './setup.ts'

export default { actions: [], members: agents, stores: agencies, menus } satisfies Area
