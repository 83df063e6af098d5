import type { Area } from '../city/area.ts'
import { credit } from '../city/money.ts'
import { dealers } from './dealers.ts'
import withdrawals from './withdrawals.ts'

export default {
  actions: [withdrawals],
  past: [[3, (city) => credit(dealers(city)[0], 860, '佣金', city.now())]],
} satisfies Area
