import { Geolocation } from '@capacitor/geolocation'
import gcoord from 'gcoord'
import { openInOtherApp, platformName } from './device'
import { log } from './log'
import { showToast } from './prompts'
import { withQuery } from './query'

/** A position, in GCJ-02 unless stated otherwise. */
export interface Point {
  lat: number
  lng: number
}

/** A position that may be unknown. `lat` and `lng` are empty texts then. */
export interface Position {
  lat: number | ''
  lng: number | ''
  accuracy?: number
}

/** The time limit for finding the position, in ms. It starts after the user has given permission. */
const timeout = 10_000

/** Returns the device's position, and never rejects. Maps and the server use GCJ-02, satellites WGS-84. */
export async function getPosition(system: 'GCJ-02' | 'WGS-84' = 'GCJ-02'): Promise<Position> {
  try {
    // Without `enableHighAccuracy`, Android only asks for permission for a rough position, which is kilometres off.
    const wishes = { enableHighAccuracy: true, timeout, maximumAge: 60_000 }
    const { coords } = await Geolocation.getCurrentPosition(wishes)
    const measured: [number, number] = [coords.longitude, coords.latitude]
    const [lng, lat] = system === 'WGS-84' ? measured : gcoord.transform(measured, gcoord.WGS84, gcoord.GCJ02)
    log('position found')
    return { lat, lng, accuracy: coords.accuracy }
  } catch {
    log('position not available')
    return { lat: '', lng: '' }
  }
}

/**
 * Like `getPosition`, but gives up after `timeout` ms. Otherwise the caller would wait until the user answers the
 * permission request.
 */
export const positionWithTimeout = () =>
  Promise.race([getPosition(), new Promise<Position>((givenUp) => setTimeout(givenUp, timeout, { lat: '', lng: '' }))])

/** A position from the server, in GCJ-02. The numbers may arrive as text. */
export interface Location {
  lat: number | string
  lng: number | string
}

/** Shows a place in the phone's map app, which can also navigate there. */
export function openInMapApp(location: Location, name = '') {
  const [lat, lng] = [Number(location.lat), Number(location.lng)]
  if (lat || lng) openInOtherApp(mapLink(platformName, { lat, lng }, name))
  else showToast('暂无位置信息')
}

/** Returns the link that shows a place in a map app. Apple's map app expects GCJ-02, the others WGS-84. */
export function mapLink(platform: typeof platformName, { lat, lng }: Point, name: string) {
  if (platform === 'ios') return withQuery('maps://', { ll: `${lat},${lng}`, q: name || `${lat},${lng}` })
  const [east, north] = gcoord.transform([lng, lat], gcoord.GCJ02, gcoord.WGS84).map((degrees) => degrees.toFixed(6))
  if (platform === 'web') return `https://www.openstreetmap.org/?mlat=${north}&mlon=${east}#map=17/${north}/${east}`
  return withQuery(`geo:${north},${east}`, { q: `${north},${east}${name && `(${name})`}` })
}
