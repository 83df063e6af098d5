import type { Area } from '../areas.ts'
import designed from './designed.ts'
import gifts from './gifts.ts'
import redPackets from './redPackets.ts'
import { menus, notices, pages } from './setup.ts'

export default { actions: [designed, gifts, redPackets], menus, notices, pages } satisfies Area
