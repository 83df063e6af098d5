// The map of the city: streets, water and places. All are calculated from the coordinates, so the map has no edge.
// Users in any country see a part of 青澜市.

import { cityCentre as centre } from './places.ts'

export interface Landmark {
  title: string
  address: string
  location: { lat: number; lng: number }
  /** Colour of the place on the map. */
  colour: string
}

/** Metres east (x) and south (y) of the city centre. */
export type Spot = readonly [x: number, y: number]

const radius = 6_378_137 * Math.cos((centre.lat * Math.PI) / 180)
const northing = (lat: number) => Math.log(Math.tan(Math.PI / 4 + (lat * Math.PI) / 360))
const round = (degrees: number) => Math.round(degrees * 1e6) / 1e6

/** The world map is a square of this width. `worldCorner` is its north-west corner. */
export const worldSize = 2 * Math.PI * radius
export const worldCorner: Spot = [(-0.5 - centre.lng / 360) * worldSize, northing(centre.lat) * radius - worldSize / 2]

export const toSpot = ({ lat, lng }: Landmark['location']): Spot => [
  ((lng - centre.lng) / 360) * worldSize,
  (northing(centre.lat) - northing(lat)) * radius,
]
const toLocation = ([x, y]: Spot) => ({
  lat: round((Math.atan(Math.exp(northing(centre.lat) - y / radius)) * 360) / Math.PI - 90),
  lng: round(centre.lng + (x / worldSize) * 360),
})

/** Returns a number from 0 to 1. The same arguments always return the same number. */
export function randomFromNumbers(...numbers: number[]) {
  let hash = 0x9e3779b9
  for (const number of numbers) {
    hash = Math.imul(hash ^ number, 0x85ebca6b)
    hash = Math.imul(hash ^ (hash >>> 13), 0xc2b2ae35)
    hash ^= hash >>> 16
  }
  return (hash >>> 0) / 2 ** 32
}

/** Returns a list item. An index outside the list starts again at the other end. */
const pick = <T>(list: readonly T[], index: number) => list[((index % list.length) + list.length) % list.length]

// ---------- streets: a slightly curved grid with a line every 200 m ----------

export const blockSize = 200

/** Converts a position on the straight grid to a position on the map. */
export const gridToMap = ([u, v]: Spot): Spot => [
  u + 240 * Math.sin(v / 1900 + 0.9) + 60 * Math.sin(v / 650) - 188,
  v + 200 * Math.sin(u / 2300) + 55 * Math.sin(u / 710 + 2) - 50,
]

/** The reverse of `gridToMap`. Each iteration comes closer to the result. */
export function mapToGrid([x, y]: Spot): Spot {
  let spot: Spot = [x, y]
  for (let times = 0; times < 12; times++) {
    const [bentX, bentY] = gridToMap(spot)
    spot = [spot[0] + x - bentX, spot[1] + y - bentY]
  }
  return spot
}

/** 3: avenues, 2: main roads, 1: streets, 0: lanes. */
export const getStreetRank = (line: number) => (line % 20 === 0 ? 3 : line % 4 === 0 ? 2 : line % 2 === 0 ? 1 : 0)

const streetNames = [
  { every: 2, ends: ['巷', '弄'], names: '柳荫 梅井 荷塘 枫桥 杏花 灯芯 豆腐 茶亭 米市 银杏 染坊 书带 葡萄' },
  { every: 4, ends: ['路', '街'], names: '桂语 采荷 丰禾 竹影 文澜 平安 月桥 清风 石榴 织锦 花港 松木 渔歌' },
  { every: 4, ends: ['路', '街'], names: '春晖 书院 听雨 锦绣 云和 青禾 听澜 明月 梧桐 白鹭 星河' },
  { every: 20, ends: ['大道', '大道'], names: '中环 江南 西林 青澜 望海 北山' },
].map((one) => ({ ...one, names: one.names.split(' ') }))

/** Streets with stores: their grid line, and the block of house number 1. `across` streets run from west to east. */
const ownStreets: Record<string, { line: number; across: boolean; first: number }> = {
  荷风路: { line: 2, across: true, first: 0 },
  望湖路: { line: -2, across: true, first: -1 },
  环湖东路: { line: -1, across: false, first: -3 },
  青石弄: { line: 1, across: true, first: 1 },
  船钉巷: { line: 9, across: true, first: 22 },
  铁锚弄: { line: 23, across: false, first: 9 },
  盐仓路: { line: 10, across: true, first: 21 },
  旧码头街: { line: 12, across: true, first: 23 },
  灯塔路: { line: 26, across: false, first: 10 },
  茶山路: { line: 6, across: true, first: -24 },
  星海街: { line: 24, across: false, first: -28 },
  学府路: { line: -22, across: true, first: 22 },
  体育路: { line: -26, across: true, first: 23 },
}

/** Returns the coordinates of a house in one of `ownStreets`. */
export function houseAt(street: string, number: number) {
  const { line, across, first } = ownStreets[street]
  const along = first * blockSize + number * 12
  const aside = line * blockSize + (number % 2 ? 18 : -18)
  return toLocation(gridToMap(across ? [along, aside] : [aside, along]))
}

/** Returns the name of a grid line. `across` streets run from west to east. */
export function streetName(line: number, across: boolean) {
  const [own] = Object.entries(ownStreets).find(([, one]) => one.line === line && one.across === across) ?? []
  if (own) return own
  const { every, ends, names } = streetNames[getStreetRank(line)]
  return pick(names, Math.floor(line / every) + (across ? 0 : names.length >> 1)) + ends[across ? 0 : 1]
}

/** 8 km. The city centre is in the middle of the first district. */
export const districtSize = 40 * blockSize
const districts = [
  ['湖滨区', '老港区', '竹溪区'],
  ['江南区', '望潮县', '江南区'],
  ['北山区', '澜东新区', '盐渡县'],
]
export const districtName = (column: number, row: number) => pick(pick(districts, row), column)

/** A park covers four blocks. */
export const isPark = (column: number, row: number) => randomFromNumbers(column >> 1, row >> 1) < 0.09

// ---------- water ----------

export interface Lake {
  name: string
  spot: Spot
  size: number
  turn: number
}
const mainLake: Lake = { name: '青澜湖', spot: [-1560, 260], size: 1120, turn: 0.4 }
const lakeSpread = 7000

/** Returns the lakes near a position. A square of 7 km has at most one lake. */
export function lakesAround([x, y]: Spot, reach: number): Lake[] {
  const lakes = [mainLake]
  for (let column = Math.floor((x - reach) / lakeSpread); column <= (x + reach) / lakeSpread; column++) {
    for (let row = Math.floor((y - reach) / lakeSpread); row <= (y + reach) / lakeSpread; row++) {
      const besideMainLake = Math.abs(column + 0.5) < 1 && Math.abs(row + 0.5) < 1
      if (besideMainLake || randomFromNumbers(column, row) < 0.3) continue
      const within = (index: number, along: number) =>
        (along + 0.3 + 0.4 * randomFromNumbers(column, row, index)) * lakeSpread
      lakes.push({
        name: `${pick(streetNames[1].names, column * 5 + row)}湖`,
        spot: [within(1, column), within(2, row)],
        size: 250 + 600 * randomFromNumbers(column, row, 3),
        turn: 6 * randomFromNumbers(column, row, 4),
      })
    }
  }
  return lakes.filter(({ spot, size }) => Math.hypot(spot[0] - x, spot[1] - y) < 1.5 * (reach + size))
}

/** Distance from the centre of a lake to its shore, by direction. */
export const getShoreDistance = ({ size, turn }: Lake, angle: number) =>
  size * (1 + 0.2 * Math.sin(2 * angle + turn) + 0.1 * Math.sin(3 * angle + 2 * turn) + 0.05 * Math.sin(5 * angle))

/** Rivers run from west to east, 16 km apart. */
export const riverSpacing = 80 * blockSize
export const riverWidth = 260
export const riverAt = (u: number) => 2900 + 420 * Math.sin(u / 2100 + 1) + 160 * Math.sin(u / 800)

export const isInLake = (spot: Spot) =>
  lakesAround(spot, 1000).some((lake) => {
    const [east, south] = [spot[0] - lake.spot[0], spot[1] - lake.spot[1]]
    return Math.hypot(east, south) < getShoreDistance(lake, Math.atan2(south, east)) + 90
  })

export function isInRiver(spot: Spot) {
  const [u, v] = mapToGrid(spot)
  const off = (v - riverAt(u)) / riverSpacing
  return Math.abs(off - Math.round(off)) * riverSpacing < riverWidth
}

// ---------- places ----------

const [home, food, shop, care, study, green] = ['#8a93a3', '#ef8a3c', '#4c8df0', '#e25563', '#8f6fd8', '#35a16b']
const kinds = [
  ['花园', home],
  ['面馆', food],
  ['便利店', shop],
  ['苑', home],
  ['咖啡', food],
  ['药房', care],
  ['小学', study],
  ['茶馆', food],
  ['公寓', home],
  ['书店', study],
  ['超市', shop],
  ['大厦', home],
  ['社区卫生服务站', care],
  ['小厨', food],
  ['幼儿园', study],
  ['文具店', shop],
  ['里', home],
] as const
const words =
  '云栖 春晖 望湖 锦绣 青禾 白鹭 梧桐 明月 桂语 星河 听雨 松间 荷风 半山 拾光 小满 南枝 一苇 朝花 渔火 安和 知味 长亭 晴川'.split(
    ' ',
  )

function place(title: string, colour: string, column: number, row: number): Landmark {
  const line = Math.round(row / 2) * 2
  const district = districtName(Math.round(column / 40), Math.round(row / 40))
  const number = 1 + (Math.abs(Math.round(column * 20 + row * 7)) % 900)
  const address = `青澜市${district}${streetName(line, true)}${number}号`
  return { title, address, location: toLocation(gridToMap([column * blockSize, row * blockSize])), colour }
}

/** Well-known places. The map shows them even when it is zoomed out. */
export const landmarks = [
  place('青澜广场', green, 0.5, -0.5),
  place('湖滨步行街', shop, 0.5, 1.5),
  place('老街夜市', food, 1.5, 2.5),
  place('青澜湖公园', green, -2.5, -1.5),
  place('青澜市图书馆', study, 1.5, -1.5),
  place('青澜市博物馆', study, -0.5, -2.5),
  place('青澜市民中心', home, 3.5, 0.5),
  place('青澜市第一医院', care, 3.5, 4.5),
  place('青澜大学', study, 24.5, -21.5),
  place('青澜火车站', home, 11.5, 4.5),
  place('青澜体育中心', green, 8.5, 8.5),
  place('望江楼', green, 2.5, 14.5),
  place('老港灯塔', green, 26.5, 12.5),
  place('盐仓艺术区', study, 21.5, 10.5),
  place('竹溪茶山', green, -24.5, 5.5),
  place('澜江码头', green, 5.5, 14.5),
]

/** Returns up to three places in a block of the grid, none of them in water. A park has only one. */
export function placesInBlock(column: number, row: number): Landmark[] {
  if (isPark(column, row)) {
    return column % 2 || row % 2 ? [] : [place(`${pick(words, column + row)}公园`, green, column + 1, row + 1)]
  }
  const spots = [
    [0.5, 0.45],
    [0.28, 0.2],
    [0.7, 0.78],
  ]
  return spots.flatMap(([east, south], index) => {
    const spot = gridToMap([(column + east) * blockSize, (row + south) * blockSize])
    if (isInLake(spot) || isInRiver(spot)) return []
    const [kind, colour] = pick(kinds, column * 3 + row * 7 + index * 4)
    return place(pick(words, column + row * 5 + index * 8) + kind, colour, column + east, row + south)
  })
}

export function placesAround(spot: Spot, blocks: number): Landmark[] {
  const [column, row] = mapToGrid(spot).map((along) => Math.floor(along / blockSize))
  const steps = Array.from({ length: 2 * blocks + 1 }, (_, index) => index - blocks)
  return steps.flatMap((east) => steps.flatMap((south) => placesInBlock(column + east, row + south)))
}
