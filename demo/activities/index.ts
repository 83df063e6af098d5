/*
 * Joins the actions, goods, menus, pages and share cards of the activities into one `Area`, and
 * lists the check-in simulation under `past`.
 */
import type { Area } from '../city/area.ts'
import bookings from './bookings.ts'
import checkIns, { scheduleCheckIns } from './checkIns.ts'
import draws from './draws.ts'
import { firstActivities } from './firstActivities.ts'
import lottery from './lottery.ts'
import { menus, pages, shareCards } from './setup.ts'
import signUps from './signUps.ts'

export default {
  actions: [signUps, bookings, draws, lottery, checkIns],
  goods: firstActivities,
  menus,
  pages,
  past: [[40, scheduleCheckIns]],
  shareCards,
} satisfies Area
