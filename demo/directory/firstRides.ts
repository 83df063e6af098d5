/*
 * Provides the shared rides that a city starts with. The rows name their stops by key and give
 * their departure relative to the city's start. firstRides turns them into full rides: it looks up
 * the stops, works out the timestamps and fills in what a row leaves out. It is a function because
 * the times depend on when the city was founded.
 */
import { day, formatDate, hour, minute, toTimestamp } from '../city/calendar.ts'
import type { Place } from '../city/places.ts'
import { houseAt, landmarks } from '../city/streets.ts'

export interface Stop extends Place {
  address: string
}

/**
 * Joins the position of a house with a readable address: the lake stop becomes "望湖码头（望湖路 63 号）".
 */
const at = (street: string, number: number, name: string): Stop => ({
  ...houseAt(street, number),
  address: `${name}（${street} ${number} 号）`,
})
/**
 * The station must be among the landmarks under exactly this title, or loading the module fails.
 * The neighbour stop has its coordinates written out instead of taking them from a street.
 */
const stops = {
  lake: at('望湖路', 63, '望湖码头'),
  harbour: at('旧码头街', 16, '旧码头'),
  school: at('学府路', 40, '青澜二小'),
  office: at('星海街', 102, '星海软件园'),
  hills: at('茶山路', 1, '竹溪茶山'),
  market: at('荷风路', 35, '荷风花市'),
  station: { ...landmarks.find(({ title }) => title === '青澜火车站')!.location, address: '青澜火车站' },
  neighbour: { lat: 29.8371, lng: 121.3352, address: '松屿渡口（松涛路 16 号）' },
}
/**
 * Derived from the keys of `stops`, so a misspelt stop in a row is a type error.
 */
type Name = keyof typeof stops

interface RideRow {
  id: number
  mid: number
  transport: 1 | 2 | 3 | 4
  /** Hours after the city's start, or a number of days and a time: "1 08:00". */
  leaves: number | string
  from: Name
  to: Name
  /**
   * The remarks show what is counted: people or seats for transport 1 and 3, an amount of goods
   * for 2 and 4. Ride 15212 has three seats left, so its count is 3.
   */
  count: number
  labels?: number[]
  remarks: string
  via?: string[]
  daily?: true
  state?: 'unpaid' | 'checking' | 'refused'
}

const rows: RideRow[] = [
  {
    id: 15201,
    mid: 1005,
    transport: 3,
    leaves: 1 / 6,
    from: 'harbour',
    to: 'station',
    count: 3,
    labels: [1, 3],
    remarks: '去接老同学，车里有空位，行李箱放得下两个。',
  },
  {
    id: 15202,
    mid: 1013,
    transport: 3,
    leaves: '1 08:00',
    from: 'lake',
    to: 'office',
    count: 2,
    labels: [1, 2],
    via: ['荷风花市', '学府路口'],
    daily: true,
    remarks: '工作日每天八点走，油钱随意，别迟到。',
  },
  {
    id: 15203,
    mid: 1009,
    transport: 4,
    leaves: '1 05:30',
    from: 'hills',
    to: 'market',
    count: 300,
    labels: [5],
    daily: true,
    remarks: '送菜进城的小货车，回头空着一半。',
  },
  {
    id: 15204,
    mid: 1012,
    transport: 4,
    leaves: '1 09:00',
    from: 'school',
    to: 'neighbour',
    count: 800,
    labels: [5, 6],
    remarks: '去松屿搬家，去程还能带几件家具。',
  },
  {
    id: 15205,
    mid: 1010,
    transport: 3,
    leaves: '2 07:10',
    from: 'harbour',
    to: 'neighbour',
    count: 4,
    labels: [2],
    via: ['北礁渡口'],
    remarks: '周末去松屿看海，早去晚回。',
  },
  {
    id: 15206,
    mid: 1007,
    transport: 4,
    leaves: -5,
    from: 'harbour',
    to: 'market',
    count: 150,
    remarks: '送完鱼空车回来，已经出发。',
  },
  {
    id: 15207,
    mid: 1011,
    transport: 1,
    leaves: '1 06:20',
    from: 'school',
    to: 'station',
    count: 2,
    labels: [3],
    remarks: '带一个孩子赶早班火车。',
  },
  {
    id: 15208,
    mid: 1006,
    transport: 2,
    leaves: '1 05:00',
    from: 'hills',
    to: 'market',
    count: 60,
    labels: [6],
    remarks: '十几桶鲜切花，要竖着放。',
  },
  {
    id: 15209,
    mid: 1014,
    transport: 1,
    leaves: '1 08:30',
    from: 'harbour',
    to: 'lake',
    count: 1,
    labels: [1],
    remarks: '去医院复查，腿脚慢，请等我一下。',
  },
  {
    id: 15210,
    mid: 1003,
    transport: 2,
    leaves: '2 10:00',
    from: 'hills',
    to: 'lake',
    count: 40,
    remarks: '两箱新茶，怕潮。',
  },
  {
    id: 15211,
    mid: 1001,
    transport: 1,
    leaves: '1 09:30',
    from: 'lake',
    to: 'hills',
    count: 2,
    labels: [2],
    remarks: '去茶山写生，两个人，带画架。',
  },
  {
    id: 15212,
    mid: 1001,
    transport: 3,
    leaves: '2 08:00',
    from: 'lake',
    to: 'neighbour',
    count: 3,
    remarks: '周末去松屿，还有三个位子。',
    state: 'unpaid',
  },
  {
    id: 15213,
    mid: 1001,
    transport: 2,
    leaves: '1 18:00',
    from: 'market',
    to: 'lake',
    count: 25,
    remarks: '一张旧书桌。',
    state: 'checking',
  },
  {
    id: 15214,
    mid: 1001,
    transport: 1,
    leaves: '3 19:00',
    from: 'office',
    to: 'lake',
    count: 1,
    remarks: '来',
    state: 'refused',
  },
]

/**
 * Turns a row's departure into a timestamp. The two forms differ: a number counts from the moment
 * of founding, while a text names a clock time on a later calendar day.
 */
function timeOf(leaves: number | string, founded: number) {
  // Rounds to a full minute, as the start can fall within one and 1 / 6 isn't exact: it means ten
  // minutes after the start. -5 gives a ride that left five hours before.
  if (typeof leaves === 'number') return Math.round((founded + leaves * hour) / minute) * minute
  const [days, clock] = leaves.split(' ')
  // For "1 08:00", a city founded at 15:20 gets eight o'clock the next morning, not a time 24
  // hours later. The text needs exactly one space between days and time.
  return toTimestamp(formatDate(founded + Number(days) * day), clock)
}

/**
 * Rides with the same stop share one object from `stops`, so replace `from` or `to` rather than
 * changing their fields. A row without a state counts as open.
 */
export const firstRides = (founded: number) =>
  rows.map(({ leaves, from, to, state = 'open' as const, via = [], labels = [], ...row }) => ({
    ...row,
    state,
    via,
    labels,
    time: timeOf(leaves, founded),
    from: stops[from],
    to: stops[to],
  }))
