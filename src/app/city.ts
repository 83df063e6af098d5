import { reactive } from 'vue'
import { openPages, topPage } from '@/platform/pageStack'
import { getPosition, type Location, type Position, positionSoon } from '@/platform/place'
import { confirmed } from '@/platform/prompts'
import { withQuery } from '@/platform/query'
import { read, remove, write } from '@/platform/storage'
import { dayText, timeText } from './clock'
import { homePage, type NavType, navigationTo, toHome } from './links'
import type { AgencyData } from './records'
import { askFor, outcomeOf, type postAction } from './requests'
import { appState } from './state'
import { filled, isOne } from './values'

/** Where the device was when it was last asked, as requests tell it. */
export function lastPosition() {
  const { latitude: lat = '', longitude: lng = '' } = read('curLoction') ?? {}
  return { lat, lng }
}

/** Keeps where the device is now. One that couldn't be told leaves the last one. */
function keepPosition({ lat: latitude, lng: longitude, accuracy }: Position) {
  if (latitude !== '') write('curLoction', { latitude, longitude, accuracy })
}

/** Where the device is, for pages that begin before it has answered: until then, and without an answer, where the agent is. */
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
 * Where the device was, once it is known which agent runs the city there: what pages ask with that a link may open first of
 * all. Missing when the user was led to another page, to choose a city.
 */
export async function positionWithAgent(ask: typeof postAction) {
  if (appState.agent) return lastPosition()
  if (!read('curLoction')) keepPosition(await positionSoon())
  const position = lastPosition()
  return (await findAgent(ask, position)) && position
}

/** Keeps who runs the city, for every page and request, and for the next launch. */
function keepAgent(agent: AgencyData) {
  write('agencyData', agent)
  Object.assign(appState, { agent, aid: agent.aid ?? '' })
}

let asked = 0
let applied = 0

/** The launch and its first page both ask, and may be led to the same page. */
function lead(url: string, navType: NavType) {
  if (topPage()?.url !== url) navigationTo({ url, navType })
}

/**
 * Asks which agent runs a city, and makes that agent the current one. Where there is none, the page that says so opens;
 * where the user must choose, the city page: then, as without an answer, the result is missing. An answer that names nobody
 * leaves the one who is known.
 */
export async function findAgent(
  ask: typeof postAction,
  location?: Partial<Location> | '',
  cityname = '',
  areaid = '',
): Promise<AgencyData | undefined> {
  const { lat = '', lng = '' } = location || {}
  const fields = { lat, lng, cityname, areaid: areaid || read('memberCityAreaid') || '' }
  const navType = openPages.length > 1 ? 'reLaunch' : 'navigate'
  const question = ++asked
  const reply = await ask<AgencyData>('&do=GetAid', fields)
  if (!reply) return undefined
  const agent = filled(reply.data) ?? {}
  const { aid, areaname, status } = agent
  // A slow answer must not undo the city that a later question has settled, nor lead anybody on to the one they chose then.
  if (question < applied || !(aid || areaname || [1, 2, 3].includes(status as number)))
    return cityname || areaid ? undefined : (appState.agent ?? {})
  applied = question
  // Platform rule: only the numbers 1 to 3 lead to another page; the same values as text do not.
  if (status === 1 || status === 2) {
    keepAgent(location ? agent : { areaname: agent.areaname, lat: agent.lat, lng: agent.lng, aid: '' })
    void askIcons()
    const query = { city_agent_status: status, city_agent_name: agent.name, joinPhone: agent.phone }
    lead(withQuery('pages/mainPages/notOpen/notOpen', query), navType)
    return undefined
  }
  if (status === 3) {
    // Until then this agent answers, and the next launch begins with the last choice.
    if (aid) appState.aid = aid
    lead('pages/subPages/city/city', navType)
    return undefined
  }
  keepAgent(agent)
  return agent
}

/** Each agent may have icons of its own. */
export const askIcons = () =>
  askFor<{ imgPrefix?: string }>('&do=GetimgPrefix', ({ imgPrefix = '' }) => {
    appState.imgPrefix = imgPrefix
    write('imgPrefix', imgPrefix)
  })

/**
 * Offers to switch when the device is in another city, only on the home page: finding out may take long. Says whether it came
 * to that, or needn't, before the user went elsewhere. A city that was chosen by hand holds for the day.
 */
export async function offerCityHere() {
  const isHome = () => topPage()?.path === homePage
  remove('memberCityAreaid')
  const position = await getPosition()
  const declined = read('locationGetTime')
  // Platform rule: whoever declines isn't asked again for two minutes, nor in the first two of each later hour.
  const minutes = declined ? ((Date.now() - declined) / 60_000) % 60 : 0
  const chosen = timeText((read('cityTimestamp') ?? 0) / 1000, 'YYYY-MM-DD') === dayText()
  if ((minutes > 0 && minutes < 2) || chosen) return true
  if (!isHome()) return false
  const place = { lat: position.lat, lng: position.lng }
  const { done } = await outcomeOf<{
    status: number | string
    memberCityName: string
    memberCityAid: string
    memberCityAreaid: string
  }>('&do=Aidtip', place, { quiet: true })
  if (!done) return isHome()
  const { status, memberCityName, memberCityAid, memberCityAreaid } = done.data
  keepPosition(position)
  if (!isOne(status)) return true
  if (!isHome()) return false
  if (!(await confirmed(`定位到您在${memberCityName},是否切换到该地区?`))) {
    write('locationGetTime', Date.now())
    return true
  }
  write('memberCityAreaid', memberCityAreaid)
  // Holds, should the home page's own look-up get lost; the device is in that city.
  keepAgent({ aid: memberCityAid, areaid: memberCityAreaid, areaname: memberCityName, ...place })
  toHome()
  return true
}
