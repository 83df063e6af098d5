/*
 * Keeps a member's address book and turns its entries into the shapes that requests expect. An
 * entry stores one area id; the province, city and county are derived from it when it is read. The
 * actions change the member's own array in place, and both actions that set a default clear the
 * flag on the other entries. Positions take another path: the agent for the place and the nearest
 * address on the map lead to a district id.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { agentAt } from '../city/agents.ts'
import type { City } from '../city/city.ts'
import type { Address } from '../city/members.ts'
import { type Place, parsePlace } from '../city/places.ts'
import { getById, newId } from '../city/records.ts'
import { getCityId, getDistricts, getProvinceId, regionTree } from '../city/regions.ts'
import { findPlacesNear } from '../map/map.ts'

/**
 * The county id becomes a string because the region tree is searched with strict equality on
 * string ids.
 */
const regionOf = (areaid: number) => ({
  provinceid: getProvinceId(areaid),
  cityid: getCityId(areaid),
  countyid: String(areaid),
})

/** Returns an address as orders and the address book show it. */
export function serializeAddress({ id, name, mobile, areaid, place, door = '', standard }: Address) {
  const { provinceid, cityid, countyid } = regionOf(areaid)
  const province = regionTree().find((one) => one.id === provinceid)
  const city = province?.area.find((one) => one.id === cityid)
  // Parts that the region tree doesn't know become empty strings. Filtering place and door avoids
  // a trailing space when there is no door.
  return {
    id,
    name,
    tel: mobile,
    province: province?.name ?? '',
    city: city?.name ?? '',
    county: city?.dist.find((one) => one.id === countyid)?.name ?? '',
    detailed_address: [place, door].filter(Boolean).join(' '),
    status: Number(standard ?? false),
  }
}

/** Returns an address in one line, as on a parcel. */
export function formatFullAddress(address: Address) {
  const { province, city, county, detailed_address } = serializeAddress(address)
  return `${province}${city}${county} ${detailed_address}`
}

const addressOf = (context: ActionContext) =>
  getById(requireMember(context).addresses, context.fields.id, '地址不存在或已删除')

export function getDistrictId(city: City, place?: Place) {
  const agent = place && agentAt(city.agents, place)
  if (!agent) throw new Refusal('这里还没有开通服务')
  // Takes the shortest text between the first "市" and the next "区" or "县", which is the district
  // name in a full address.
  const district = findPlacesNear(city, place)[0].address.match(/市(.+?[区县])/)?.[1]
  const districts = getDistricts(agent.areaid)
  // A name that isn't among the agent's districts falls back to the first one, so the result stays
  // within the agent's city.
  return Number((districts.find((one) => one.name === district) ?? districts[0]).id)
}

export default {
  member: {
    addressList: (context) => requireMember(context).addresses.map(serializeAddress),

    changeAddressStatus(context) {
      // The lookup comes before the loop, so a refused id leaves the current default alone. The
      // loop compares objects, not ids.
      const chosen = addressOf(context)
      for (const one of requireMember(context).addresses) one.standard = one === chosen
    },

    deleteAddress(context) {
      const { addresses } = requireMember(context)
      addresses.splice(addresses.indexOf(addressOf(context)), 1)
    },

    // Changes nothing: it returns one entry for editing, with place and door apart, where
    // serializeAddress joins them.
    addAddress(context) {
      const address = addressOf(context)
      const { id, name, mobile, place, door = '', areaid, lat = '', lng = '' } = address
      const status = Number(address.standard ?? false)
      return {
        id,
        name,
        tel: mobile,
        detailed_address: place,
        houseNumber: door,
        ...regionOf(areaid),
        lat,
        lng,
        status,
      }
    },

    /** Returns the district of a position. */
    lng2areaid({ city, fields }) {
      return regionOf(getDistrictId(city, parsePlace(fields)))
    },

    saveAddress(context) {
      const { addresses } = requireMember(context)
      const { id, name, tel, detailed_address, houseNumber, countyid, cityid, lat, lng, status } = context.fields
      if (!name || !tel || !detailed_address || !cityid) throw new Refusal('请完善地址信息')
      // Ids arrive as text, hence the conversion. An id that isn't found gives -1, and the entry
      // is then saved as a new one with a new id.
      const before = addresses.findIndex((one) => String(one.id) === id)
      const address: Address = {
        id: addresses[before]?.id ?? newId(addresses),
        name,
        mobile: tel,
        areaid: Number(countyid || cityid),
        place: detailed_address,
        door: houseNumber,
        lat: Number(lat) || undefined,
        lng: Number(lng) || undefined,
        standard: status === '1',
      }
      // Runs before the new object goes in, so its own flag survives.
      if (address.standard) for (const one of addresses) one.standard = false
      // An edited entry keeps its position. For a new one, the index is the length of the list, so
      // there is nothing to remove and the entry is appended.
      addresses.splice(before < 0 ? addresses.length : before, 1, address)
    },
  },
} satisfies Actions
