import { handBack } from '@/platform/handBack'
import type { MapPlace } from '@/platform/mapService'

/** What the address search gives to the map. */
export const foundPlace = handBack<MapPlace>()
