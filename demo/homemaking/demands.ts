import { Refusal } from '../city/actions.ts'
import { day, hour } from '../city/calendar.ts'
import { onAccountDeleted } from '../city/members.ts'
import { perCity } from '../city/records.ts'
import { houseAt } from '../city/streets.ts'

/** A home service that a member is looking for. */
export interface Demand {
  id: number
  mid: number
  cate: number
  /** Requested time of the visit, in seconds since 1970. */
  visitingtime: number
  address: string
  /** The district's area id. */
  areaid: number
  lat: number
  lng: number
  mobile: string
  detail: string
  thumbs: string[]
  state: keyof typeof demandStates
  reason: string
  /** `time`: when the demand was published or last refreshed. `top`: until when it is pinned to the top of lists. */
  time: number
  top: number
}
/** Demand states, with their numbers in the server's responses. */
export const demandStates = { on: '1', closed: '0', unpaid: '3', checking: '5', refused: '6' }

type Row = [
  mid: number,
  cate: number,
  inDays: number,
  street: string,
  house: number,
  detail: string,
  pictures?: string,
  more?: Partial<Demand>,
]
const found: Row[] = [
  [1004, 13, 2, '灯塔路', 31, '后院暗房的天窗，两年没擦了，要带长杆。', 'house_sponge_bucket house_ice_sponge'],
  [
    1011,
    31,
    4,
    '学府路',
    40,
    '三楼搬到五楼，同一个小区。书有二十箱，沙发一张。',
    'books_package couch-and-lamp package_books couch-and-lamp_package',
  ],
  [1013, 53, 1, '星海街', 102, '出差五天，两只猫，每天喂一次，陪玩十分钟。', 'cat-face_fish'],
  [1006, 41, 1, '荷风路', 35, '花店的水池堵了，早上五点以后都有人。', ''],
  [1008, 22, 3, '星海街', 90, '烤箱上面的油烟机，油有一指厚。', 'croissant_fire', { mobile: '' }],
  [1001, 61, 3, '荷风路', 18, '搬进来半年，还有六个箱子没拆。想请人一起理。', 'package_books'],
  [1001, 42, -6, '荷风路', 18, '餐桌晃，垫了四层纸还是晃。', '', { state: 'closed' }],
  [
    1001,
    11,
    1,
    '荷风路',
    18,
    '便宜的来！！！加微信！！！',
    '',
    { state: 'refused', reason: '说明里请写清楚要做什么，不要留其他联系方式。' },
  ],
]

export const demands = perCity(({ founded, member }) =>
  found.map(([mid, cate, inDays, street, house, detail, pictures = '', more], at): Demand => {
    const midnight = Math.floor((founded + 8 * hour) / day) * day - 8 * hour
    return {
      id: 18201 + at,
      mid,
      cate,
      visitingtime: (midnight + inDays * day + (9 + at) * hour) / 1000,
      address: `${street} ${house} 号`,
      areaid: member(mid).addresses[0].areaid,
      ...houseAt(street, house),
      mobile: member(mid).mobile,
      detail,
      thumbs: pictures
        .split(' ')
        .filter(Boolean)
        .map((art) => `/pictures/goods/${art}.png`),
      state: 'on',
      reason: '',
      time: founded - at * hour,
      top: 0,
      ...more,
    }
  }),
)

onAccountDeleted((city, mid) => {
  for (const demand of demands(city)) if (demand.mid === mid) demand.state = 'closed'
})

export function requireOwnDemand(all: Demand[], id: string, mid: number) {
  const demand = all.find((one) => String(one.id) === id && one.mid === mid)
  if (!demand) throw new Refusal('没有找到这条需求')
  return demand
}
