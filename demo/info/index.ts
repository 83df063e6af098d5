/*
 * Joins the headline and help actions with the notices, menus and share cards of this area.
 */
import type { Area } from '../city/area.ts'
import headline from './headline.ts'
import help from './help.ts'
import { createNotices } from './notices.ts'
import { menus, shareCards } from './setup.ts'

export default { actions: [headline, help], notices: createNotices, menus, shareCards } satisfies Area
