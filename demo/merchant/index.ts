import type { Area } from '../city/area.ts'
import announcements from './announcements.ts'
import clerks from './clerks.ts'
import comments from './comments.ts'
import computer, { notices } from './computer.ts'
import customers from './customers.ts'
import desk from './desk.ts'
import dynamics from './dynamics.ts'
import goods from './goods.ts'
import memberUses from './memberUses.ts'
import menu from './menu.ts'
import money from './money.ts'
import orders from './orders.ts'
import { past } from './past.ts'
import { backRoom } from './shelf.ts'
import verifying from './verifying.ts'

export default {
  actions: [
    announcements,
    clerks,
    comments,
    computer,
    customers,
    desk,
    dynamics,
    goods,
    memberUses,
    menu,
    money,
    orders,
    verifying,
  ],
  goods: backRoom,
  notices,
  past,
} satisfies Area
