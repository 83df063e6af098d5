/** GCJ-02 coordinates. */
export interface Place {
  lat: number
  lng: number
}

/** The centre of 青澜市, the first city. */
export const cityCentre: Place = { lat: 30.2741, lng: 120.1551 }

/** Kilometres between two places. */
export function distance(from: Place, to: Place) {
  const degree = Math.PI / 180
  const north = (to.lat - from.lat) * 111.2
  const east = (to.lng - from.lng) * 111.2 * Math.cos(((from.lat + to.lat) / 2) * degree)
  return Math.hypot(north, east)
}

/** Returns "350m" or "2.1km", or an empty string if one of the places is unknown: an address can have no position. */
export function formatDistance(from: Place | undefined, to: Place) {
  if (!from || !to.lat) return ''
  const far = distance(from, to)
  return far < 1 ? `${Math.round(far * 1000)}m` : `${far.toFixed(1)}km`
}

/**
 * Whether an area is part of a region, which can be a district, a city or a province. An empty region contains all
 * areas.
 */
export function isInRegion(areaid: number | string, region: number | string = '') {
  const digits = String(region).replace(/(00)+$/, '')
  return String(areaid).startsWith(digits)
}

/** Returns the place in the request's `lat` and `lng`, or undefined if they are missing or invalid. */
export function parsePlace({ lat, lng }: { lat?: string; lng?: string }): Place | undefined {
  const place = { lat: Number(lat), lng: Number(lng) }
  return lat && lng && Math.abs(place.lat) <= 85 && Math.abs(place.lng) <= 180 ? place : undefined
}
