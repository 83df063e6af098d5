/*
 * Creates the shared page result that carries a selected `MapPlace` between pages.
 */
import type { MapPlace } from '@/platform/mapService'
import { createPageResult } from '@/platform/pageResult'

export const addressSearchResult = createPageResult<MapPlace>()
