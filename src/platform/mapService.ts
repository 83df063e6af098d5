import { settings } from '@/settings'
import { getJson } from './http'
import { log } from './log'
import type { Point } from './place'

/** A place from the map service, in GCJ-02. */
export interface MapPlace {
  title: string
  address: string
  location: Point
}

interface Reply {
  status: number
  result?: { pois?: MapPlace[] }
  data?: MapPlace[]
}

/** Returns the 20 nearest places, or undefined if the service fails. */
export async function findPlacesNear({ lat, lng }: Point) {
  const location = `${lat},${lng}`
  const reply = await ask('/geocoder/v1/', { location, get_poi: 1, poi_options: 'page_size=20;page_index=1' })
  return reply && findable(reply.result?.pois)
}

/** Returns places that match a keyword, or undefined if the service fails. */
export async function suggestPlaces(keyword: string) {
  const reply = await ask('/place/v1/suggestion', { keyword })
  return reply && findable(reply.data)
}

/** Removes places without a position, which can't be shown on the map. */
const findable = (places?: MapPlace[]) =>
  Object.values(places ?? []).filter(({ location }) => location?.lat && location.lng)

async function ask(path: string, query: Record<string, string | number>): Promise<Reply | undefined> {
  try {
    const { data } = await getJson(settings.mapService + path, { ...query, key: settings.mapKey })
    const reply = data as Reply
    log('map service:', path, 'answered with status', reply.status)
    return reply.status === 0 ? reply : undefined
  } catch {
    // Don't log the error: it may contain the whole address, including the key.
    log('map service:', path, 'got no answer')
  }
}
