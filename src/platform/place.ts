import { Geolocation } from '@capacitor/geolocation'
import gcoord from 'gcoord'
import { openInOtherApp, platformName } from './device'
import { log } from './log'
import { showToast } from './prompts'
import { withQuery } from './query'

/** A position in GCJ-02, unless something else is said. */
export interface Point {
  lat: number
  lng: number
}

/** A position that may be unknown: then both texts are empty. */
export interface Position {
  lat: number | ''
  lng: number | ''
  accuracy?: number
}

/** How long the phone may take to find its position, in ms. Asking the user for permission isn't counted. */
const patience = 10_000

/** The device's position; never rejects. GCJ-02 is what maps and the server use, WGS-84 what satellites say. */
export async function getPosition(system: 'GCJ-02' | 'WGS-84' = 'GCJ-02'): Promise<Position> {
  try {
    // Android otherwise asks the user only for a rough position, which is kilometres off.
    const wishes = { enableHighAccuracy: true, timeout: patience, maximumAge: 60_000 }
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
 * Like `getPosition`, but it gives up after `patience`, for callers that can't begin without an answer: somebody may
 * leave the phone's question for permission open.
 */
export const positionWithTimeout = () =>
  Promise.race([getPosition(), new Promise<Position>((givenUp) => setTimeout(givenUp, patience, { lat: '', lng: '' }))])

/** Where a record of the server is, in GCJ-02; its numbers may come as text. */
export interface Location {
  lat: number | string
  lng: number | string
}

/** Shows a place in the phone's map app, which also knows the way there. */
export function openInMapApp(location: Location, name = '') {
  const [lat, lng] = [Number(location.lat), Number(location.lng)]
  if (lat || lng) openInOtherApp(mapLink(platformName, { lat, lng }, name))
  else showToast('暂无位置信息')
}

/** The link that shows a place in a map app. Apple's maps take GCJ-02, the others WGS-84. */
export function mapLink(platform: typeof platformName, { lat, lng }: Point, name: string) {
  if (platform === 'ios') return withQuery('maps://', { ll: `${lat},${lng}`, q: name || `${lat},${lng}` })
  const [east, north] = gcoord.transform([lng, lat], gcoord.GCJ02, gcoord.WGS84).map((degrees) => degrees.toFixed(6))
  if (platform === 'web') return `https://www.openstreetmap.org/?mlat=${north}&mlon=${east}#map=17/${north}/${east}`
  return withQuery(`geo:${north},${east}`, { q: `${north},${east}${name && `(${name})`}` })
}
