import type { City } from '../city/city.ts'
import { isInRegion, parsePlace } from '../city/places.ts'
import { type Landmark, landmarks, placesAround, type Spot, toSpot } from '../city/streets.ts'
import { drawTile } from './tiles.ts'

const storesOf = (city: City): Landmark[] =>
  city.stores.map(({ name, address, areaid, lat, lng }) => ({
    title: name,
    address: `${city.agents.find((one) => isInRegion(areaid, one.areaid))?.areaname ?? ''}${address.replaceAll(' ', '')}`,
    location: { lat, lng },
    colour: '#cc3522',
  }))

/** Answers requests for map tiles, places near a point and places by keyword. Returns undefined for other addresses. */
export function handleMapRequest(city: City, { pathname, searchParams }: URL) {
  const fields = Object.fromEntries(searchParams)
  const scripted = city.replies.get(pathname)
  if (scripted) return scripted({ city, fields, serverUrl: pathname })
  const known = [...landmarks, ...storesOf(city)]
  if (pathname === '/map/geocoder/v1/') {
    const [lat, lng] = (fields.location ?? '').split(',')
    const place = parsePlace({ lat, lng })
    return Response.json(place ? { status: 0, result: { pois: findPlacesNear(city, place) } } : { status: 310 })
  }
  if (pathname === '/map/place/v1/suggestion') {
    return Response.json({ status: 0, data: findPlacesByName(city, (fields.keyword ?? '').trim()) })
  }
  const tile = pathname.match(/^\/map\/tiles\/(\d+)\/(\d+)\/(\d+)\.svg$/)
  if (!tile) return undefined
  const [zoom, column, row] = tile.slice(1).map(Number)
  // The app's maps use only these zoom levels. A tile of a lower level would contain too many streets for the memory.
  const isOffered = zoom >= 10 && zoom <= 18 && Math.max(column, row) < 2 ** zoom
  if (!isOffered) return new Response('', { status: 404 })
  const headers = { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=3600' }
  // Stores are close together. At lower zoom levels, their names would overlap.
  return new Response(drawTile(zoom, column, row, zoom > 16 ? known : landmarks), { headers })
}

export function findPlacesNear(city: City, location: Landmark['location']) {
  const here = toSpot(location)
  return nearest([...landmarks, ...storesOf(city), ...placesAround(here, 2)], here)
}

/** Returns places with `word` in their name or address, near `location` or near the middle of the city. */
export function findPlacesByName(city: City, word: string, location?: Landmark['location']) {
  const middle = location ? toSpot(location) : ([0, 0] as const)
  const fits = ({ title, address }: Landmark) => word && (title + address).includes(word)
  return nearest([...landmarks, ...storesOf(city), ...placesAround(middle, 12)].filter(fits), middle)
}

/** Returns the twenty nearest places in the format of the map service. */
function nearest(places: Landmark[], [x, y]: Spot) {
  return places
    .map(({ title, address, location }) => {
      const [placeX, placeY] = toSpot(location)
      return { title, address, location, _distance: Math.round(Math.hypot(placeX - x, placeY - y)) }
    })
    .sort((one, other) => one._distance - other._distance)
    .slice(0, 20)
}
