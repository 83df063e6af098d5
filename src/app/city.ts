import { openPages } from '@/platform/pages'
import { getPosition, type Position } from '@/platform/place'
import { urlEncode } from '@/platform/query'
import { read, remove, write } from '@/platform/storage'
import { getImgUrl } from './launch'
import { navigationTo, showError } from './links'
import type { AgencyData } from './records'
import { _post_form, type ReplyEnvelope } from './service'
import { app, setAppRoot } from './site'

/** A place as `getPosition` gives it, or as records keep it. */
export type Place = Partial<Position> | { lat?: number | string; lng?: number | string }

let asked = 0
let applied = 0

/**
 * Asks which agent runs a city and makes that agent the current one. Where there is none, the page that says so opens;
 * where the user must choose, the city page. `callback` runs only when there is an agent.
 * `keepRecord` leaves the stored agent as it is. The promise ends with the request, however that ends.
 */
export function getAreaId(
  location?: Place | '',
  cityname = '',
  areaid = '',
  callback?: (envelope: ReplyEnvelope<AgencyData>) => void,
  keepRecord = false,
): Promise<void> {
  const place = (location || {}) as { lat?: unknown; lng?: unknown; latitude?: unknown; longitude?: unknown }
  const fields = {
    lat: place.lat || place.latitude || '',
    lng: place.lng || place.longitude || '',
    cityname,
    areaid: areaid || read<string>('memberCityAreaid') || '',
  }
  const navType = openPages.length > 1 ? 'reLaunch' : 'navigate'
  const question = ++asked
  return _post_form<AgencyData>('&do=GetAid', fields, (envelope) => {
    // A slow answer must not undo the city that a later question has settled.
    if (question < applied) return
    applied = question
    const agent = envelope.data
    const keep = (record: AgencyData) => keepRecord || write('agencyData', record)
    if (agent.status === 1 || agent.status === 2) {
      keep(location ? agent : { areaname: agent.areaname, lat: agent.lat, lng: agent.lng, aid: '' })
      setAppRoot()
      getImgUrl()
      const query = urlEncode({ city_agent_status: agent.status, city_agent_name: agent.name, joinPhone: agent.phone })
      navigationTo({ url: `pages/mainPages/notOpen/notOpen?${query}`, navType })
    } else if (agent.status === 3) {
      setAppRoot(agent.aid)
      navigationTo({ url: 'pages/subPages/city/city', navType })
    } else {
      keep(agent)
      setAppRoot(agent.aid)
      callback?.(envelope)
    }
  })
}

/** Offers to switch when the device is in another city. A refusal is good for two minutes of every hour. */
export async function wxApiCallback(route?: string) {
  remove('memberCityAreaid')
  const position = await getPosition()
  const declined = read<number>('locationGetTime')
  const minutes = declined ? ((Date.now() - declined) / 60_000) % 60 : 0
  if ((minutes > 0 && minutes < 2) || route !== 'pages/mainPages/index/index') return

  const here = { aid: app.aid, lat: position.latitude, lng: position.longitude }
  void _post_form<{ status: number; memberCityName: string; memberCityAid: string; memberCityAreaid: string }>(
    '&do=Aidtip',
    here,
    ({ data }) => {
      write('curLoction', position)
      if (data.status !== 1) return
      const answered = ({ confirm }: { confirm: boolean }) => {
        if (!confirm) return write('locationGetTime', Date.now())
        write('memberCityAreaid', data.memberCityAreaid)
        setAppRoot(data.memberCityAid)
        navigationTo({ url: 'pages/mainPages/index/index' })
      }
      showError(`定位到您在${data.memberCityName},是否切换到该地区?`, answered, true)
    },
  )
}
