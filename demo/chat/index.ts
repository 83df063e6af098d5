/*
 * Offers the message actions as an area without its own records.
 */
import type { Area } from '../city/area.ts'
import im from './im.ts'

export default { actions: [im] } satisfies Area
