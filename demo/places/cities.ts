import type { ActionContext, Actions } from '../city/actions.ts'
import { type Agent, agentAt } from '../city/agents.ts'
import { parsePlace } from '../city/places.ts'
import { getCities, getDistricts, regionTree } from '../city/regions.ts'
import { findPlacesByName, findPlacesNear } from '../map/map.ts'

export default {
  platform: {
    GetAid,

    /** Reports whether the device is in another city than the one shown. Only open cities count. */
    Aidtip({ city, fields }) {
      const place = parsePlace(fields)
      const here = place && agentAt(city.agents, place)
      if (!here || here.status || here.aid === fields.aid) return { status: 0 }
      return { status: 1, memberCityName: here.name, memberCityAid: here.aid, memberCityAreaid: here.areaid }
    },

    CityInfo: regionTree,

    /** The districts of a city. The first entry is the whole city. */
    areaList({ city, fields: { city_id, aid } }) {
      const named = city.agents.find((agent) => (city_id ? agent.areaid === city_id : agent.aid === aid))
      const { areaid: id, areaname: name } = named ?? city.agents[0]
      return { name, list: [{ id, name: `全${name}`, select: 1 }, ...getDistricts(id)] }
    },

    /** Places near a point, or near the middle of a city. */
    cityLocation({ city, fields }) {
      const { citycode } = fields
      const place = parsePlace(fields)
      const named = city.agents.find((one) => one.areaid === citycode)
      if (citycode && !named) return unmapped(areaNamed(citycode))
      const agent = named ?? (place && agentAt(city.agents, place)) ?? city.agents[0]
      const location = place ?? pointOf(agent)
      const near = findPlacesNear(city, location)
      const district = near[0].address.match(/市(.+?[区县])/)?.[1]
      const ad_info = { ...areaOf(agent), district, location }
      const pois = near.map((one) => asPoi(one, agent))
      return {
        ad_info,
        address_component: { city: agent.areaname },
        formatted_addresses: { recommend: pois[0].address },
        pois,
      }
    },

    /** Places in a city with a word in their name or address. */
    citySearch({ city, fields: { city_name, keyword = '' } }) {
      const agent = city.agents.find((one) => one.areaname === city_name)
      return agent ? findPlacesByName(city, keyword.trim(), pointOf(agent)).map((one) => asPoi(one, agent)) : []
    },
  },
} satisfies Actions

const pointOf = ({ lat, lng }: Agent) => ({ lat: Number(lat), lng: Number(lng) })
const areaOf = ({ areaid, areaname }: Agent) => ({ adcode: areaid, city: areaname, city_code: areaid })

/** The map only draws the first city. Other cities have the same places, with their own name in the address. */
const asPoi = <P extends { address: string }>(place: P, agent: Agent) => ({
  ...place,
  address: place.address.replace(/^青澜市(.+?[区县])/, (all) => (agent.aid === '1' ? all : agent.areaname)),
  ad_info: areaOf(agent),
})

/** A city without a map can only be selected as a whole. */
function unmapped({ id, name }: { id: string; name: string }) {
  const ad_info = { adcode: id, city: name, city_code: id }
  const whole = { title: name, address: `${name}全城`, location: { lat: '', lng: '' }, ad_info }
  return { ad_info, formatted_addresses: { recommend: name }, pois: [whole] }
}

/** Returns the city with this id or name. The id or name may also belong to one of its districts. */
function areaNamed(areaid = '', cityname = '') {
  const isNamed = (one: { id: string; name: string }) => (areaid ? one.id === areaid : one.name === cityname)
  return getCities().find((one) => isNamed(one) || one.dist.some(isNamed)) ?? { id: '', name: '' }
}

/** Returns the operator of the city that a request names by area, by name or by position. */
function GetAid({ city, fields }: ActionContext) {
  const { agents } = city
  const { areaid = '', cityname = '', aid } = fields
  const named = areaid
    ? agents.find((one) => one.areaid.slice(0, 4) === areaid.slice(0, 4))
    : agents.find((one) => cityname && one.areaname.startsWith(cityname.replace(/市$/, '')))
  if (named) return named

  const place = parsePlace(fields)
  const there = place && agentAt(agents, place)
  if (cityname && !areaid && there) return there
  if (areaid || cityname) {
    const { id, name } = areaNamed(areaid, cityname)
    const { phone } = city.platformInfor
    const known = { aid: '', areaid: id || areaid, areaname: name || cityname, lat: '', lng: '' }
    // The request names a province or an unknown place: the user has to select a city.
    return { ...known, name: known.areaname, phone, status: id ? 1 : 3 }
  }

  // Keep the city that the app shows, even if the device is in another city: a link may have opened the shown city, and
  // the app offers to switch.
  const current = agents.find((one) => one.aid === aid && one.status === 0)
  return current ?? there ?? agents[0]
}
