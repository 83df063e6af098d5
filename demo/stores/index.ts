import type { Area } from '../areas.ts'
import store from './store.ts'

export default { actions: [store] } satisfies Area
