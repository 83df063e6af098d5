import { reactive } from 'vue'
import { getPosition } from '@/platform/place'

/** Returns the phone's position. Until the phone answers, the position is `known`. */
export function useGpsPosition(known: { lat: number | string; lng: number | string } = { lat: '', lng: '' }) {
  const position = reactive({ ...known })
  // Platform rule: dating requests contain WGS-84 positions, while most requests use GCJ-02.
  void getPosition('WGS-84').then(({ lat, lng }) => {
    if (lat !== '') Object.assign(position, { lat, lng })
  })
  return position
}
