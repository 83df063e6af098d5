import { reactive } from 'vue'
import { getPosition } from '@/platform/place'

/** Where the phone is; `known` before it has answered, and without an answer. */
export function useGpsPosition(known: { lat: number | string; lng: number | string } = { lat: '', lng: '' }) {
  const position = reactive({ ...known })
  // Platform rule: dating is asked with positions as satellites tell them, not with those of maps.
  void getPosition('WGS-84').then(({ lat, lng }) => {
    if (lat !== '') Object.assign(position, { lat, lng })
  })
  return position
}
