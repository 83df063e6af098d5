import type { Area } from '../city/area.ts'
import booking from './booking.ts'
import finding from './finding.ts'
import { hotels } from './hotels.ts'
import letting from './letting.ts'
import { past } from './past.ts'
import { menus, pages } from './setup.ts'

export default { actions: [finding, booking, letting], stores: hotels, past, menus, pages } satisfies Area
