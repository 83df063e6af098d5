import type { Area } from '../city/area.ts'
import booking from './booking.ts'
import { hotels } from './hotels.ts'
import { past } from './past.ts'
import roomManagement from './roomManagement.ts'
import search from './search.ts'
import { menus, pages } from './setup.ts'

export default { actions: [search, booking, roomManagement], stores: hotels, past, menus, pages } satisfies Area
