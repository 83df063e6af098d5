import { reactive } from 'vue'
import { openPages, topPage } from '@/platform/pageStack'
import { getPosition, type Location, type Position, positionWithTimeout } from '@/platform/place'
import { showConfirm } from '@/platform/prompts'
import { withQuery } from '@/platform/query'
import { readStorage, removeFromStorage, writeStorage } from '@/platform/storage'
import { dateInDays, formatTimestamp } from './clock'
import { homePage, type NavType, navigationTo, openHome } from './links'
import type { AgencyData } from './records'
import { loadRecord, type postAction, sendRequest } from './requests'
import { appState } from './state'
import { isYes, nonEmptyRecord } from './values'

/** Returns the device's last known position, with the field names that requests use. */
export function lastPosition() {
  const { latitude: lat = '', longitude: lng = '' } = readStorage('curLoction') ?? {}
  return { lat, lng }
}

/** An unknown position doesn't replace the stored one. */
function keepPosition({ lat: latitude, lng: longitude, accuracy }: Position) {
  if (latitude !== '') writeStorage('curLoction', { latitude, longitude, accuracy })
}

/**
 * Returns the device's position as a reactive object. Until the position is known, the object holds the city agent's
 * position.
 */
export function usePosition() {
  const { lat = '', lng = '' } = appState.agent ?? {}
  const position = reactive({ lat, lng })
  void getPosition().then((found) => {
    keepPosition(found)
    if (found.lat !== '') Object.assign(position, { lat: found.lat, lng: found.lng })
  })
  return position
}

/**
 * Returns the device's last known position. If the city agent is still unknown, for example after a link has opened the
 * page, the agent is loaded first. Returns undefined if there is no agent.
 */
export async function positionOnceAgentKnown(fetchData: typeof postAction) {
  if (appState.agent) return lastPosition()
  if (!readStorage('curLoction')) keepPosition(await positionWithTimeout())
  const position = lastPosition()
  return (await selectAgent(fetchData, position)) && position
}

function keepAgent(agent: AgencyData) {
  writeStorage('agencyData', agent)
  Object.assign(appState, { agent, aid: agent.aid ?? '' })
}

let latestRequest = 0
let appliedRequest = 0

/** The launch and the first page both load the agent, and may try to open the same page. */
function openUnlessOnTop(url: string, navType: NavType) {
  if (topPage()?.url !== url) navigationTo({ url, navType })
}

/**
 * Asks the server which agent runs a city, and makes that agent the current one. If the city has no agent or no stores,
 * a page opens that says so. If the user has to choose a city, the city page opens. In these cases, and if the request
 * fails, the result is undefined. If the response names no agent, the current agent stays.
 */
export async function selectAgent(
  fetchData: typeof postAction,
  location?: Partial<Location> | '',
  cityname = '',
  areaid = '',
): Promise<AgencyData | undefined> {
  const { lat = '', lng = '' } = location || {}
  const fields = { lat, lng, cityname, areaid: areaid || readStorage('memberCityAreaid') || '' }
  const navType = openPages.length > 1 ? 'reLaunch' : 'navigate'
  const request = ++latestRequest
  const reply = await fetchData<AgencyData>('&do=GetAid', fields)
  if (!reply) return undefined
  const agent = nonEmptyRecord(reply.data) ?? {}
  const { aid, areaname, status } = agent
  // Ignore the response if a newer request has already set the city, or if it names no city.
  if (request < appliedRequest || !(aid || areaname || [1, 2, 3].includes(status as number)))
    return cityname || areaid ? undefined : (appState.agent ?? {})
  appliedRequest = request
  // Platform rule: only the numbers 1 to 3 count. If `status` is a text, the city is treated as open.
  if (status === 1 || status === 2) {
    keepAgent(location ? agent : { areaname: agent.areaname, lat: agent.lat, lng: agent.lng, aid: '' })
    void loadIconPrefix()
    const query = { city_agent_status: status, city_agent_name: agent.name, joinPhone: agent.phone }
    openUnlessOnTop(withQuery('pages/mainPages/notOpen/notOpen', query), navType)
    return undefined
  }
  if (status === 3) {
    // Requests use this agent until the user chooses a city. The agent isn't stored, so the next launch starts with the
    // last chosen city.
    if (aid) appState.aid = aid
    openUnlessOnTop('pages/subPages/city/city', navType)
    return undefined
  }
  keepAgent(agent)
  return agent
}

/** Each city agent can have its own icons. */
export const loadIconPrefix = () =>
  loadRecord<{ imgPrefix?: string }>('&do=GetimgPrefix', ({ imgPrefix = '' }) => {
    appState.imgPrefix = imgPrefix
    writeStorage('imgPrefix', imgPrefix)
  })

/**
 * Offers to switch to the city where the device is. The offer appears only on the home page, and not on a day when the
 * user has already chosen a city. Returns false if the user left the home page before the offer could appear: the home
 * page then tries again.
 */
export async function offerCitySwitch() {
  const isHome = () => topPage()?.path === homePage
  removeFromStorage('memberCityAreaid')
  const position = await getPosition()
  const declined = readStorage('locationGetTime')
  // Platform rule: after the user declines, the offer pauses for 2 minutes. The same 2-minute pause returns every hour.
  const minutes = declined ? ((Date.now() - declined) / 60_000) % 60 : 0
  const chosen = formatTimestamp((readStorage('cityTimestamp') ?? 0) / 1000, 'YYYY-MM-DD') === dateInDays()
  if ((minutes > 0 && minutes < 2) || chosen) return true
  if (!isHome()) return false
  const place = { lat: position.lat, lng: position.lng }
  const { done } = await sendRequest<{
    status: number | string
    memberCityName: string
    memberCityAid: string
    memberCityAreaid: string
  }>('&do=Aidtip', place, { quiet: true })
  if (!done) return isHome()
  const { status, memberCityName, memberCityAid, memberCityAreaid } = done.data
  keepPosition(position)
  if (!isYes(status)) return true
  if (!isHome()) return false
  if (!(await showConfirm(`定位到您在${memberCityName},是否切换到该地区?`))) {
    writeStorage('locationGetTime', Date.now())
    return true
  }
  writeStorage('memberCityAreaid', memberCityAreaid)
  // The home page loads the agent again, but that request may fail. `place` is in the new city, so it can serve as the
  // agent's position.
  keepAgent({ aid: memberCityAid, areaid: memberCityAreaid, areaname: memberCityName, ...place })
  openHome()
  return true
}
