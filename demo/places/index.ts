import type { Area } from '../areas.ts'
import addresses from './addresses.ts'
import cities from './cities.ts'

export default { actions: [addresses, cities] } satisfies Area
