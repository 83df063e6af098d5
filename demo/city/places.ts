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

/** The place that a request names with `lat` and `lng`, if it names one. */
export function placeOf({ lat, lng }: { lat?: string; lng?: string }): Place | undefined {
  const place = { lat: Number(lat), lng: Number(lng) }
  return lat && lng && Number.isFinite(place.lat) && Number.isFinite(place.lng) ? place : undefined
}
