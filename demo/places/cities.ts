import type { ActionContext, Actions } from '../city/actions.ts'
import { type Agent, agentAt } from '../city/agents.ts'
import { parsePlace } from '../city/places.ts'
import { regionTree } from '../city/regions.ts'
import { findPlacesByName, findPlacesNear } from '../map/map.ts'

export default {
  platform: {
    GetAid,

    /** Is the device in another city than the one shown? Only cities that are open are worth a question. */
    Aidtip({ city, fields }) {
      const place = parsePlace(fields)
      const here = place && agentAt(city.agents, place)
      if (!here || here.status || here.aid === fields.aid) return { status: 0 }
      return { status: 1, memberCityName: here.name, memberCityAid: here.aid, memberCityAreaid: here.areaid }
    },

    CityInfo: regionTree,

    /** The districts of an agent's city, the whole of it first. */
    areaList({ city, fields: { city_id, aid } }) {
      const named = city.agents.find((agent) => (city_id ? agent.areaid === city_id : agent.aid === aid))
      const { areaid: id, areaname: name } = named ?? city.agents[0]
      const districts = regionTree().flatMap((province) => province.area.find((one) => one.id === id)?.dist ?? [])
      return { name, list: [{ id, name: `全${name}`, select: 1 }, ...districts] }
    },

    /** What is around a point, or around the middle of a city. */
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

    /** Places in a city whose name or address has a word in it. */
    citySearch({ city, fields: { city_name, keyword = '' } }) {
      const agent = city.agents.find((one) => one.areaname === city_name)
      return agent ? findPlacesByName(city, keyword.trim(), pointOf(agent)).map((one) => asPoi(one, agent)) : []
    },
  },
} satisfies Actions

const pointOf = ({ lat, lng }: Agent) => ({ lat: Number(lat), lng: Number(lng) })
const areaOf = ({ areaid, areaname }: Agent) => ({ adcode: areaid, city: areaname, city_code: areaid })

/** The map draws one city; its places lie in the others as well, under their names. */
const asPoi = <P extends { address: string }>(place: P, agent: Agent) => ({
  ...place,
  address: place.address.replace(/^青澜市(.+?[区县])/, (all) => (agent.aid === '1' ? all : agent.areaname)),
  ad_info: areaOf(agent),
})

/** A city without a map: it can be chosen only as a whole. */
function unmapped({ id, name }: { id: string; name: string }) {
  const ad_info = { adcode: id, city: name, city_code: id }
  const whole = { title: name, address: `${name}全城`, location: { lat: '', lng: '' }, ad_info }
  return { ad_info, formatted_addresses: { recommend: name }, pois: [whole] }
}

/** The city that an id or a name belongs to, by one of its districts if need be. */
function areaNamed(areaid = '', cityname = '') {
  const isNamed = (one: { id: string; name: string }) => (areaid ? one.id === areaid : one.name === cityname)
  const cities = regionTree().flatMap((one) => one.area)
  return cities.find((one) => isNamed(one) || one.dist.some(isNamed)) ?? { id: '', name: '' }
}

/** Who runs the city that a request names by area, by name, or by a place in it? */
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
    // A province, or a place that nobody knows: the user has to say which city.
    return { ...known, name: known.areaname, phone, status: id ? 1 : 3 }
  }

  // The city that the user looks at stays, wherever the device is: a link may lead there, and a switch is offered.
  const current = agents.find((one) => one.aid === aid && one.status === 0)
  return current ?? there ?? agents[0]
}
