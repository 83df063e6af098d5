import type { Area } from '../areas.ts'
import announcements from './announcements.ts'
import clerks from './clerks.ts'
import comments from './comments.ts'
import customers from './customers.ts'
import dynamics from './dynamics.ts'

export default { actions: [announcements, clerks, comments, customers, dynamics] } satisfies Area
