import type { MapPlace } from '@/platform/mapService'
import { createPageResult } from '@/platform/pageResult'

/** What the address search gives to the map. */
export const addressSearchResult = createPageResult<MapPlace>()
