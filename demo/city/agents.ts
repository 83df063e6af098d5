import { cityCentre, distance, type Place } from './places.ts'

/** An operator, who runs the platform in one city. */
export interface Agent {
  aid: string
  areaid: string
  areaname: string
  /** `lat` and `lng` are GCJ-02 coordinates. */
  lat: string
  lng: string
  name: string
  phone: string
  /** 0: open, 1: no operator yet, 2: no stores yet, 3: the user has to choose a city. */
  status: number
}

export const createAgents = (): Agent[] => [
  agent('1', '331300', '青澜市', cityCentre, 0),
  agent('2', '331400', '松屿市', { lat: 29.8362, lng: 121.3378 }, 0),
  agent('3', '331500', '云渡市', { lat: 29.1873, lng: 119.4126 }, 1),
  agent('4', '331600', '雾溪市', { lat: 28.4419, lng: 120.6035 }, 2),
]

const agent = (aid: string, areaid: string, name: string, { lat, lng }: Place, status: number): Agent => ({
  aid,
  areaid,
  areaname: name,
  lat: String(lat),
  lng: String(lng),
  name,
  phone: `0571-000-${1000 * Number(aid)}`,
  status,
})

export const currentAgent = (agents: Agent[], { aid }: Record<string, string>) =>
  agents.find((one) => one.aid === aid) ?? agents[0]

/** Returns the nearest agent within 60 km. */
export function agentAt(agents: Agent[], place: Place) {
  const away = (one: Agent) => distance(place, { lat: Number(one.lat), lng: Number(one.lng) })
  const [nearest] = agents.toSorted((one, other) => away(one) - away(other))
  return nearest && away(nearest) < 60 ? nearest : undefined
}
