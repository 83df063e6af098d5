import type { Area } from '../city/area.ts'
import { agencies, agents } from './agencies.ts'
import details from './details.ts'
import search from './search.ts'
import { menus, pages } from './setup.ts'

export default { actions: [search, details], members: agents, stores: agencies, menus, pages } satisfies Area
