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

/** The device's last known position, in the fields that requests send. */
export function lastPosition() {
  const { latitude: lat = '', longitude: lng = '' } = readStorage('curLoction') ?? {}
  return { lat, lng }
}

/** Stores the device's position. Where it couldn't be determined, the last known one stays. */
function keepPosition({ lat: latitude, lng: longitude, accuracy }: Position) {
  if (latitude !== '') writeStorage('curLoction', { latitude, longitude, accuracy })
}

/**
 * The device's position, for pages that open before it is known: until then, and if it stays unknown, the city agent's.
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
 * The device's last known position, for pages that a link may open before it is known which agent runs the city there.
 * Undefined when that stays unknown, or the user was led to another page to choose a city.
 */
export async function positionOnceAgentKnown(ask: typeof postAction) {
  if (appState.agent) return lastPosition()
  if (!readStorage('curLoction')) keepPosition(await positionWithTimeout())
  const position = lastPosition()
  return (await findAgent(ask, position)) && position
}

/** Keeps the city's agent, for every page and request, and for the next launch. */
function keepAgent(agent: AgencyData) {
  writeStorage('agencyData', agent)
  Object.assign(appState, { agent, aid: agent.aid ?? '' })
}

let asked = 0
let applied = 0

/** Opens a page unless it is on top already: the launch and the first page both look for the agent. */
function lead(url: string, navType: NavType) {
  if (topPage()?.url !== url) navigationTo({ url, navType })
}

/**
 * Asks which agent runs a city, and makes that agent the current one. If there is none, the page that says so opens; if
 * the user has to choose a city, the city page opens. The result is undefined then, and also without an answer. An
 * answer that names no agent leaves the current one.
 */
export async function findAgent(
  ask: typeof postAction,
  location?: Partial<Location> | '',
  cityname = '',
  areaid = '',
): Promise<AgencyData | undefined> {
  const { lat = '', lng = '' } = location || {}
  const fields = { lat, lng, cityname, areaid: areaid || readStorage('memberCityAreaid') || '' }
  const navType = openPages.length > 1 ? 'reLaunch' : 'navigate'
  const question = ++asked
  const reply = await ask<AgencyData>('&do=GetAid', fields)
  if (!reply) return undefined
  const agent = nonEmptyRecord(reply.data) ?? {}
  const { aid, areaname, status } = agent
  // A stale answer must neither undo the city that a later request has settled, nor open another page.
  if (question < applied || !(aid || areaname || [1, 2, 3].includes(status as number)))
    return cityname || areaid ? undefined : (appState.agent ?? {})
  applied = question
  // Platform rule: only the numbers 1 to 3 lead to another page; the same values as text do not.
  if (status === 1 || status === 2) {
    keepAgent(location ? agent : { areaname: agent.areaname, lat: agent.lat, lng: agent.lng, aid: '' })
    void loadIconPrefix()
    const query = { city_agent_status: status, city_agent_name: agent.name, joinPhone: agent.phone }
    lead(withQuery('pages/mainPages/notOpen/notOpen', query), navType)
    return undefined
  }
  if (status === 3) {
    // Until the user has chosen, requests name this agent. The next launch begins with the last choice.
    if (aid) appState.aid = aid
    lead('pages/subPages/city/city', navType)
    return undefined
  }
  keepAgent(agent)
  return agent
}

/** Each agent may have icons of its own. */
export const loadIconPrefix = () =>
  loadRecord<{ imgPrefix?: string }>('&do=GetimgPrefix', ({ imgPrefix = '' }) => {
    appState.imgPrefix = imgPrefix
    writeStorage('imgPrefix', imgPrefix)
  })

/**
 * Offers to switch when the device is in another city, but not on the day on which the user has chosen a city by hand.
 * Finding out may take long, so the offer appears only if the home page is still open. Returns false if the user left
 * it before: then the home page tries again.
 */
export async function offerCitySwitch() {
  const isHome = () => topPage()?.path === homePage
  removeFromStorage('memberCityAreaid')
  const position = await getPosition()
  const declined = readStorage('locationGetTime')
  // Platform rule: whoever declines isn't asked again for two minutes, nor in the first two of each hour after that.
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
  // The home page asks for the agent itself, but that answer may get lost. `place` lies in the agent's city.
  keepAgent({ aid: memberCityAid, areaid: memberCityAreaid, areaname: memberCityName, ...place })
  openHome()
  return true
}
