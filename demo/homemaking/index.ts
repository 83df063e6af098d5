import type { Area } from '../city/area.ts'
import demanding from './demanding.ts'
import finding from './finding.ts'
import offering from './offering.ts'
import ordering from './ordering.ts'
import { past } from './past.ts'
import { menus, pages, subjects } from './setup.ts'

export default { actions: [demanding, finding, offering, ordering], past, menus, pages, subjects } satisfies Area
