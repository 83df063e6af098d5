import type { Area } from '../areas.ts'
import checkout from './checkout.ts'
import { notices } from './notices.ts'
import { past } from './past.ts'
import pay from './pay.ts'
import { shelf } from './shelf.ts'

export default { actions: [checkout, pay], goods: shelf, notices, past } satisfies Area
