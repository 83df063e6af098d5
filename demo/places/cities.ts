import type { Actions, Ask } from '../city/actions.ts'
import { agentAt } from '../city/agents.ts'
import { placeOf } from '../city/places.ts'
import { placesNear } from '../map/map.ts'

export default {
  platform: {
    GetAid,

    /** Is the device in another city than the one shown? Only cities that are open are worth a question. */
    Aidtip({ city, fields }) {
      const place = placeOf(fields)
      const here = place && agentAt(city.agents, place)
      if (!here || here.status || here.aid === fields.aid) return { status: 0 }
      return { status: 1, memberCityName: here.name, memberCityAid: here.aid, memberCityAreaid: here.areaid }
    },

    CityInfo: async () => (await import('../city/regions.ts')).regionTree(),

    /** The districts of an agent's city, the whole of it first. */
    async areaList({ city, fields: { city_id } }) {
      const { areaid: id, areaname: name } = city.agents.find((agent) => agent.areaid === city_id) ?? city.agents[0]
      const { regionTree } = await import('../city/regions.ts')
      const districts = regionTree().flatMap((province) => province.area.find((one) => one.id === id)?.dist ?? [])
      return { name, list: [{ id, name: `全${name}`, select: 1 }, ...districts] }
    },

    /** What is around a point, or around the middle of a city. */
    cityLocation({ city, fields }) {
      const place = placeOf(fields)
      const named = city.agents.find((one) => one.areaid === fields.citycode)
      const agent = named ?? (place && agentAt(city.agents, place)) ?? city.agents[0]
      const location = place ?? { lat: Number(agent.lat), lng: Number(agent.lng) }
      const near = placesNear(city, location)
      const district = near[0].address.match(/市(.+?[区县])/)?.[1]
      const ad_info = { adcode: agent.areaid, city: agent.areaname, city_code: agent.areaid, district, location }
      return {
        ad_info,
        address_component: { city: agent.areaname },
        formatted_addresses: { recommend: near[0].address },
        pois: near.map((one) => ({ ...one, ad_info })),
      }
    },
  },
} satisfies Actions

/** Who runs the city that a request names by area, by name, or by a place in it? */
async function GetAid({ city, fields }: Ask) {
  const { agents } = city
  const { areaid = '', cityname = '', aid } = fields
  const named = areaid
    ? agents.find((one) => one.areaid.slice(0, 4) === areaid.slice(0, 4))
    : agents.find((one) => cityname && one.areaname.startsWith(cityname.replace(/市$/, '')))
  if (named) return named

  if (areaid || cityname) {
    const { regionTree } = await import('../city/regions.ts')
    const provinces = regionTree()
    const isNamed = (one: { id: string; name: string }) => (areaid ? one.id === areaid : one.name === cityname)
    const place = provinces.flatMap((one) => one.area).find((one) => isNamed(one) || one.dist.some(isNamed))
    // A province, or a place that nobody knows: the user has to say which city.
    const { name, id } = place ?? { name: cityname, id: areaid }
    const { phone } = city.platformInfor
    return { aid: '', areaid: id, areaname: name, lat: '', lng: '', name, phone, status: place ? 1 : 3 }
  }

  // The city that the user looks at stays, wherever the device is: a link may lead there, and a switch is offered.
  const current = agents.find((one) => one.aid === aid && one.status === 0)
  const place = placeOf(fields)
  return current ?? (place && agentAt(agents, place)) ?? agents[0]
}
