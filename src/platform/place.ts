import { Geolocation } from '@capacitor/geolocation'
import gcoord from 'gcoord'
import { log } from './log'

/** Empty where the position is not known. */
export interface Position {
  latitude: number | ''
  longitude: number | ''
  accuracy?: number
}

/** The device's position; never rejects. GCJ-02 is what maps and the server use, WGS-84 what satellites say. */
export async function getPosition(system: 'GCJ-02' | 'WGS-84' = 'GCJ-02'): Promise<Position> {
  try {
    // Android otherwise asks the user only for a rough position, which is kilometres off.
    const wishes = { enableHighAccuracy: true, timeout: 10_000, maximumAge: 60_000 }
    const { coords } = await Geolocation.getCurrentPosition(wishes)
    const measured: [number, number] = [coords.longitude, coords.latitude]
    const [longitude, latitude] =
      system === 'WGS-84' ? measured : gcoord.transform(measured, gcoord.WGS84, gcoord.GCJ02)
    log('position found')
    return { latitude, longitude, accuracy: coords.accuracy }
  } catch {
    log('position not available')
    return { latitude: '', longitude: '' }
  }
}
