import { type ActionContext, requireMember } from '../city/actions.ts'
import { day, formatDate, hour, minute } from '../city/calendar.ts'
import { newId, perCity } from '../city/records.ts'

/** A visit to the page of a home or an adviser. Times are in ms. */
interface Visit {
  id: number
  member: number
  house: number
  begun: number
  ended?: number
}

/** Past visits. Each row contains one member's visits on one day. */
const looked: [member: number, ...houses: number[]][] = [
  [1001, 20201, 20213, 20101, 20304, 20022],
  [1001, 20207, 20203, 20302, 20021, 20102],
  [1001, 20220, 20221, 20215, 20211, 20305, 20108],
  [1001, 20209, 20206, 20202, 20217, 20301],
  [1004, 20201, 20207, 20101, 20204],
  [1009, 20203, 20215, 20308],
  [1010, 20214, 20201, 20204, 20308],
  [1011, 20209, 20102, 20213, 20215],
  [1013, 20305, 20303, 20204, 20308],
  [1014, 20206, 20205, 20201],
]

export const visits = perCity((city): Visit[] =>
  looked.flatMap(([member, ...houses], row) =>
    houses.map((house, at) => {
      const begun = city.founded - (row % 4) * day - (at + 1) * hour
      return { id: 20701 + row * 10 + at, member, house, begun, ended: begun + ((house * 7) % 300) * 1000 + minute / 3 }
    }),
  ),
)

export function startVisit({ city, member }: ActionContext, house: number) {
  if (member) visits(city).push({ id: newId(visits(city)), member: member.mid, house, begun: city.now() })
}

/** Returns the homes or advisers that the member has visited, newest first and each only once per day. */
export function getVisitHistory<T extends { id: number }>(context: ActionContext, list: T[]) {
  const { mid } = requireMember(context)
  const seen = new Set<string>()
  return visits(context.city)
    .filter(({ member }) => member === mid)
    .sort((one, other) => other.begun - one.begun)
    .flatMap(({ house, begun }) => {
      const record = list.find(({ id }) => id === house)
      const create_time = formatDate(begun)
      if (!record || seen.has(create_time + house)) return []
      seen.add(create_time + house)
      return { record, create_time }
    })
}
