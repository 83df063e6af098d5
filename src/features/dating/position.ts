import { reactive } from 'vue'
import { getPosition } from '@/platform/place'

/** Where the phone is, as satellites say, which the pages of this area ask with; `known` before it has answered, and without an answer. */
export function useOwnPosition(known: { lat: number | string; lng: number | string } = { lat: '', lng: '' }) {
  const position = reactive({ ...known })
  void getPosition('WGS-84').then(({ lat, lng }) => {
    if (lat !== '') Object.assign(position, { lat, lng })
  })
  return position
}
