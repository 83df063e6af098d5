import type { Area } from '../city/area.ts'
import afterSale from './afterSale.ts'
import checkout from './checkout.ts'
import detail from './detail.ts'
import list from './list.ts'
import { notices } from './notices.ts'
import { past } from './past.ts'
import pay from './pay.ts'
import { shelf } from './shelf.ts'
import takeout from './takeout.ts'
import using from './using.ts'

export default {
  actions: [afterSale, checkout, detail, list, pay, takeout, using],
  goods: shelf,
  notices,
  past,
} satisfies Area
