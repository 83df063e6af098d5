import { selectAgent } from '@/app/city'
import { homePage, navigationTo } from '@/app/links'
import type { AgencyData } from '@/app/records'
import { postAction } from '@/app/requests'
import { siteId } from '@/app/site'
import { type LooseList, toArray, type Value } from '@/app/values'
import type { MapPlace } from '@/platform/mapService'
import { serverNow } from '@/platform/now'
import type { Location } from '@/platform/place'
import { readStorage, writeStorage } from '@/platform/storage'

export interface AreaInfo {
  adcode?: Value
  city?: string
  district?: string
  city_code?: Value
  location?: Location
}

export interface Poi extends MapPlace {
  ad_info?: AreaInfo
}

/** The server's response for a position: its area, address and places nearby. */
export interface LocatedPlace {
  ad_info?: AreaInfo
  formatted_addresses?: { recommend?: string }
  pois?: LooseList<Poi>
}

/** A place or a whole city that the user has chosen before. */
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
  /** The server finds the new city by the id of its area, or by the place's name and position. */
  areaid?: Value
  name?: string
  /** Returns whether the user is outside this agent's city. */
  isElsewhere: (agent: AgencyData) => boolean
  url?: string
}

/** Switches the app to another city. If the city has no agent, `selectAgent` opens a page that says so. */
export async function switchCity(place: RecentPlace, { areaid = '', name, isElsewhere, url }: CitySwitch) {
  const found = selectAgent(postAction, place.location, name, String(areaid))
  const before = recentPlaces()
  // Platform rule: a city that is already in the list isn't moved to the front.
  if (!before.some((one) => cityName(one) === cityName(place))) writeStorage(recentKey, [place, ...before])
  const agent = await found
  if (!agent) return
  if (isElsewhere(agent)) writeStorage('cityTimestamp', serverNow())
  navigationTo({ url: url ?? homePage, navType: 'reLaunch' })
}
