/*
 * Joins the hotel actions, first hotels, past stays, menus and pages into one area, checked
 * against `Area`.
 */
import type { Area } from '../city/area.ts'
import booking from './booking.ts'
import { firstHotels } from './firstHotels.ts'
import { past } from './past.ts'
import roomManagement from './roomManagement.ts'
import search from './search.ts'
import { menus, pages } from './setup.ts'

export default { actions: [search, booking, roomManagement], stores: firstHotels, past, menus, pages } satisfies Area
