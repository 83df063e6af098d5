import { Refusal } from '../city/actions.ts'
import { day, hour, startOfDay } from '../city/calendar.ts'
import { onAccountDeleted } from '../city/members.ts'
import { perCity } from '../city/records.ts'
import { houseAt } from '../city/streets.ts'
import { firstDemands } from './firstDemands.ts'

/** A home service that a member is looking for. */
export interface Demand {
  id: number
  mid: number
  cate: number
  /** Requested time of the visit, in seconds since 1970. */
  visitingtime: number
  address: string
  /** The district's area id. */
  areaid: number
  lat: number
  lng: number
  mobile: string
  detail: string
  thumbs: string[]
  state: keyof typeof demandStates
  reason: string
  /** `time`: when the demand was published or last refreshed. `top`: until when it is pinned to the top of lists. */
  time: number
  top: number
}
/** Demand states, with their numbers in the server's responses. */
export const demandStates = { on: '1', closed: '0', unpaid: '3', checking: '5', refused: '6' }

export const demands = perCity(({ founded, member }) =>
  firstDemands.map(({ inDays, street, number, pictures = '', ...row }, at): Demand => {
    const midnight = startOfDay(founded)
    return {
      id: 18201 + at,
      visitingtime: (midnight + inDays * day + (9 + at) * hour) / 1000,
      address: `${street} ${number} 号`,
      areaid: member(row.mid).addresses[0].areaid,
      ...houseAt(street, number),
      mobile: member(row.mid).mobile,
      thumbs: pictures
        .split(' ')
        .filter(Boolean)
        .map((art) => `/pictures/goods/${art}.png`),
      state: 'on',
      reason: '',
      time: founded - at * hour,
      top: 0,
      ...row,
    }
  }),
)

onAccountDeleted((city, mid) => {
  for (const demand of demands(city)) if (demand.mid === mid) demand.state = 'closed'
})

export function requireOwnDemand(all: Demand[], id: string, mid: number) {
  const demand = all.find((one) => String(one.id) === id && one.mid === mid)
  if (!demand) throw new Refusal('没有找到这条需求')
  return demand
}
