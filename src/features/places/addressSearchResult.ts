import type { MapPlace } from '@/platform/mapService'
import { createPageResult } from '@/platform/pageResult'

/** The place that the address search returns to the map. */
export const addressSearchResult = createPageResult<MapPlace>()
