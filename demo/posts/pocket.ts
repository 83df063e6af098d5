import type { Actions } from '../city/actions.ts'
import { entries } from '../city/filters.ts'
import { postClasses } from './posts.ts'

export default { pocket: { classList: () => ({ list: entries(postClasses) }) } } satisfies Actions
