/** Somewhere in the world, in GCJ-02. */
export interface Place {
  lat: number
  lng: number
}

/** Kilometres between two places. */
export function distance(from: Place, to: Place) {
  const degree = Math.PI / 180
  const north = (to.lat - from.lat) * 111.2
  const east = (to.lng - from.lng) * 111.2 * Math.cos(((from.lat + to.lat) / 2) * degree)
  return Math.hypot(north, east)
}

/** "350m", "2.1km", or nothing when nobody knows from where. */
export function formatDistance(from: Place | undefined, to: Place) {
  if (!from) return ''
  const far = distance(from, to)
  return far < 1 ? `${Math.round(far * 1000)}m` : `${far.toFixed(1)}km`
}

/** Does an area lie within another, a district in its city or province? Everything lies within none. */
export function isInRegion(areaid: number | string, region: number | string = '') {
  const digits = String(region).replace(/(00)+$/, '')
  return String(areaid).startsWith(digits)
}

/** The place that a request names with `lat` and `lng`, if it names one on earth. */
export function parsePlace({ lat, lng }: { lat?: string; lng?: string }): Place | undefined {
  const place = { lat: Number(lat), lng: Number(lng) }
  return lat && lng && Math.abs(place.lat) <= 85 && Math.abs(place.lng) <= 180 ? place : undefined
}
