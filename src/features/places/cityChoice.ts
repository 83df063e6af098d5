import { findAgent } from '@/app/city'
import { homePage, navigationTo } from '@/app/links'
import type { AgencyData } from '@/app/records'
import { postAction } from '@/app/requests'
import { siteId } from '@/app/site'
import { type Id, type LooseList, toArray } from '@/app/values'
import type { MapPlace } from '@/platform/mapService'
import { serverNow } from '@/platform/now'
import type { Location } from '@/platform/place'
import { readStorage, writeStorage } from '@/platform/storage'

/** The area that a point lies in. */
export interface AreaInfo {
  adcode?: Id
  city?: string
  district?: string
  city_code?: Id
  location?: Location
}

/** A place to choose, as the map service has it. */
export interface Poi extends MapPlace {
  ad_info?: AreaInfo
}

/** What the server says about a point. */
export interface LocatedPlace {
  ad_info?: AreaInfo
  formatted_addresses?: { recommend?: string }
  pois?: LooseList<Poi>
}

/** Somewhere that the user has chosen before: a place, or a city as a whole. */
interface RecentPlace {
  name?: string
  title?: string
  location?: Partial<Location>
  ad_info?: AreaInfo
}

declare module '@/platform/storage' {
  interface Records {
    [places: `locationArray${string}`]: RecentPlace[]
  }
}
const recentKey = `locationArray${siteId}` as const
export const recentPlaces = () => toArray(readStorage(recentKey))
export const cityName = ({ ad_info, name }: RecentPlace) => ad_info?.city || name

interface CitySwitch {
  /** What the server knows the place by: the area's id, or a name beside the position. */
  areaid?: Id
  name?: string
  /** Whether the user is somewhere else than in the city of this agent. */
  isElsewhere: (agent: AgencyData) => boolean
  url?: string
}

/** The app goes on in another city, unless nobody runs it: then the page that says so has opened. */
export async function switchCity(place: RecentPlace, { areaid = '', name, isElsewhere, url }: CitySwitch) {
  const found = findAgent(postAction, place.location, name, String(areaid))
  const before = recentPlaces()
  if (!before.some((one) => cityName(one) === cityName(place))) writeStorage(recentKey, [place, ...before])
  const agent = await found
  if (!agent) return
  if (isElsewhere(agent)) writeStorage('cityTimestamp', serverNow())
  navigationTo({ url: url ?? homePage, navType: 'reLaunch' })
}
