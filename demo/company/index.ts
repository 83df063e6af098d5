/*
 * Exposes the company actions as one area, type-checked against `Area`.
 */
import type { Area } from '../city/area.ts'
import company from './company.ts'

export default { actions: [company] } satisfies Area
