/*
 * Combines the actions, menus, notices and pages of this directory into one area.
 */
import type { Area } from '../city/area.ts'
import designed from './designed.ts'
import redPackets from './redPackets.ts'
import { menus, notices, pages } from './setup.ts'

export default { actions: [designed, redPackets], menus, notices, pages } satisfies Area
