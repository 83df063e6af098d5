/*
 * Joins both sets of `recruit` actions with the filters and menus.
 */
import type { Area } from '../city/area.ts'
import hiring from './hiring.ts'
import recruit from './recruit.ts'
import { filters, menus } from './setup.ts'

export default { actions: [recruit, hiring], filters, menus } satisfies Area
