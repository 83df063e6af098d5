import type { City } from '../city/city.ts'
import { type Id, perCity } from '../city/records.ts'
import { houseAt } from '../city/streets.ts'

/** A member who offers home services without a store. */
export interface ProviderEntry {
  id: number
  mid: number
  state: 'active' | 'unpaid' | 'checking' | 'refused'
  reason: string
  /** The registration fee is paid. */
  settled?: true
  name: string
  gender: string
  mobile: string
  address: string
  lat: number
  lng: number
  /** Ids of the districts and the categories in which the member works. */
  region: number[]
  cates: number[]
  thumb: string
  thumbs: string[]
  casethumbs: string[]
}

type Row = [
  id: number,
  mid: number,
  gender: string,
  street: string,
  house: number,
  region: number[],
  cates: number[],
  art: string,
  state?: ProviderEntry['state'],
  reason?: string,
]

const found: Row[] = [
  [18001, 1014, '2', '船钉巷', 22, [331302, 331303], [62, 61, 52], 'sewing-needle_thread_scissors'],
  [18002, 1009, '1', '茶山路', 1, [331302, 331304, 331305], [32, 31], 'pickup-truck_package_seedling'],
  [18003, 1003, '2', '望湖路', 63, [331302], [51, 53], 'backpack_child_dog-face'],
  [18004, 1007, '1', '旧码头街', 16, [331303], [63], 'fish_fork-and-knife-with-plate_bucket', 'unpaid'],
  [18005, 1002, '1', '船钉巷', 8, [331303], [52], 'steaming-bowl_spoon_salt', 'checking'],
  [
    18006,
    1004,
    '1',
    '灯塔路',
    31,
    [331303],
    [13],
    'camera_film-frames_bucket',
    'refused',
    '头像看不清脸，请换一张正面照片。',
  ],
]

export const providerEntries = perCity((city) =>
  found.map(([id, mid, gender, street, house, region, cates, art, state = 'active', reason = '']): ProviderEntry => {
    const { nickname: name, mobile, avatar: thumb } = city.member(mid)
    const address = `${street} ${house} 号`
    const pictures = ['', '-2', '-3'].map((side) => `/pictures/goods/${art}${side}.png`)
    const person = { name, gender, mobile, address, ...houseAt(street, house), region, cates, thumb }
    const settled = state === 'unpaid' ? undefined : true
    return { id, mid, state, reason, settled, ...person, thumbs: pictures, casethumbs: pictures.slice().reverse() }
  }),
)

export const findProviderEntry = (city: City, mid: Id) =>
  providerEntries(city).find((one) => String(one.mid) === String(mid))
