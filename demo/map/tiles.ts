/*
 * Draws one square of the city map as SVG text, computed from the tile's numbers and the list of
 * known places. layTile turns these numbers into a position in metres and supplies the helpers
 * that the drawing functions share. Those functions ask `steps` which grid lines touch the tile,
 * compute map positions for them and let `line` or `write` convert these to pixels. Positions and
 * random values depend on grid numbers, not on the tile, and nothing is kept between calls, so
 * tiles can be drawn in any order.
 */
import { escapeHtml } from '../city/escapeHtml.ts'
import {
  blockSize,
  districtName,
  districtSize,
  getShoreDistance,
  getStreetRank,
  gridToMap,
  isInLake,
  isInRiver,
  isPark,
  type Lake,
  type Landmark,
  lakesAround,
  mapToGrid,
  placesInBlock,
  randomFromNumbers,
  riverAt,
  riverSpacing,
  riverWidth,
  type Spot,
  streetName,
  toSpot,
  worldCorner,
  worldSize,
} from '../city/streets.ts'

const size = 256
const [land, park, water, house] = ['#f4f2ee', '#d8ecce', '#b9dff0', '#eae6de']

/**
 * Styles of streets by rank. `width` is in metres, `least` is the minimum width in px. `from` and `named` are the zoom
 * levels at which the street and its name appear. `text` is the font size.
 */
const ranks = [
  { width: 8, least: 1.2, from: 15, fill: '#fff', edge: '#e4dfd6', named: 17, text: 10 },
  { width: 13, least: 1.4, from: 14, fill: '#fff', edge: '#ddd7cc', named: 16, text: 11 },
  { width: 22, least: 1.8, from: 12, fill: '#fff', edge: '#d5cec1', named: 14, text: 12 },
  { width: 30, least: 2, from: 0, fill: '#fde6b3', edge: '#ecc987', named: 13, text: 12 },
]

/** Draws a map tile as SVG. Neighbouring tiles draw the same objects, so no seams are visible. */
export function drawTile(zoom: number, column: number, row: number, known: Landmark[]): string {
  const tile = layTile(zoom, column, row)
  // Later parts cover earlier ones. Rivers hide streets of ranks 0 and 1, while ranks 2 and 3 come
  // after them and cross like bridges. Names come last so that nothing covers them.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}" width="${size}" height="${size}">
<rect width="${size}" height="${size}" fill="${land}"/>
${zoom > 12 ? drawBlocks(tile) : ''}
<g fill="none" stroke-linecap="round" stroke-linejoin="round">${drawStreets(tile, [0, 1])}${drawRivers(tile)}${drawStreets(tile, [2, 3])}</g>
${drawLakes(tile)}
<g text-anchor="middle" dominant-baseline="central" stroke="#fff" stroke-width="2.5" stroke-linejoin="round" paint-order="stroke" font-family="'PingFang SC','Noto Sans SC','Noto Sans CJK SC',sans-serif">
${nameStreets(tile)}${nameWater(tile)}${zoom > 14 ? namePlaces(tile, known) : nameDistricts(tile)}
</g></svg>`
}

type Tile = ReturnType<typeof layTile>

/** Returns the position of a tile in the city, with functions that convert positions to pixels. */
function layTile(zoom: number, column: number, row: number) {
  /** Metres per pixel. */
  const metres = worldSize / size / 2 ** zoom
  // The top left corner of the tile in metres. Both coordinates grow with the tile numbers, so y
  // increases downwards as in SVG.
  const [left, top] = [worldCorner[0] + column * size * metres, worldCorner[1] + row * size * metres]
  const at = ([x, y]: Spot) => [(x - left) / metres, (y - top) / metres].map((px) => Math.round(px * 10) / 10)

  // The part of the grid that is on the tile, with a margin for names that begin outside.
  const room = 70 * metres + blockSize
  // Nine points, three by three, are converted to the grid. Their smallest and largest values on
  // each axis, widened by `room`, limit what `steps` returns.
  const sides = [0, size / 2, size]
  const edge = sides.flatMap((x) => sides.map((y) => mapToGrid([left + x * metres, top + y * metres])))
  const ends = ([0, 1] as const).map((axis) => {
    const along = edge.map((spot) => spot[axis])
    return [Math.min(...along) - room, Math.max(...along) + room]
  })

  return {
    zoom,
    metres,
    at,
    reach: size * metres + room,
    middle: [left + (size / 2) * metres, top + (size / 2) * metres] as Spot,
    // Gives an open path. Callers that need a closed shape add the Z themselves.
    line: (spots: Spot[]) => `M${spots.map((spot) => at(spot).join(' ')).join('L')}`,
    /**
     * Returns the numbers of the grid lines on the tile, for lines that are `apart` metres from each other. Axis 0:
     * lines from north to south. Axis 1: lines from west to east.
     */
    steps(axis: 0 | 1, apart: number) {
      const [first, last] = ends[axis].map((end) => Math.floor(end / apart))
      return Array.from({ length: last - first + 2 }, (_, index) => first + index)
    },
    /** Places each character separately, so that a name follows its street. */
    write(name: string, spots: Spot[], px: number, colour: string) {
      const signs = spots.map(at)
      // A name is left out only if each of its characters lies outside by more than the font size.
      // A name across a border is thus written on both tiles, and each shows its part.
      if (signs.every(([x, y]) => x < -px || x > size + px || y < -px || y > size + px)) return ''
      const [xs, ys] = [0, 1].map((axis) => signs.map((sign) => sign[axis]).join(' '))
      return `<text x="${xs}" y="${ys}" font-size="${px}" fill="${colour}">${escapeHtml(name)}</text>`
    },
    /** Returns the distance of each character from the middle of the name, in metres. */
    spread: (name: string, px: number) => [...name].map((_, index) => (index - (name.length - 1) / 2) * px * metres),
  }
}

/** Draws parks, and rows of houses in the other blocks. */
function drawBlocks({ zoom, steps, line }: Tile) {
  let parks = ''
  let houses = ''
  // Converts all four corners separately, because a rectangle of the grid need not be one on the
  // map.
  const box = (u: number, v: number, width: number, height: number) =>
    `${line([gridToMap([u, v]), gridToMap([u + width, v]), gridToMap([u + width, v + height]), gridToMap([u, v + height])])}Z`

  for (const [column, row] of steps(0, blockSize).flatMap((column) =>
    steps(1, blockSize).map((row) => [column, row]),
  )) {
    const [u, v] = [column * blockSize, row * blockSize]
    if (isPark(column, row)) parks += box(u, v, blockSize, blockSize)
    else if (zoom > 15) {
      // A random value of 0.5 gives 2 + floor(1.5) = 3 rows. The block's numbers are the input, so
      // a block on two tiles has the same houses on both.
      const rows = 2 + Math.floor(randomFromNumbers(column, row) * 3)
      // The 44 metres are a margin of 22 on both sides of the block, which keeps houses off the
      // streets.
      const deep = (blockSize - 44) / rows
      for (let index = 0; index < rows; index++) {
        const dice = (number: number) => randomFromNumbers(column, row, index, number)
        const wide = (0.3 + 0.4 * dice(0)) * (blockSize - 44)
        const height = deep * (0.45 + 0.25 * dice(1))
        const y = v + 22 + deep * index
        // The two houses of a row share the width inside the margins. The first ends at u + 16 +
        // wide and the second starts at u + 28 + wide, which leaves a gap of 12 metres. A dice
        // value of 0.12 or less leaves the plot empty.
        if (dice(2) > 0.12) houses += box(u + 22, y, wide - 6, height)
        if (dice(3) > 0.12) houses += box(u + 28 + wide, y, blockSize - 50 - wide, height * 0.9)
      }
    }
  }
  return `<path d="${parks}" fill="${park}" stroke="${park}" stroke-width="4" stroke-linejoin="round"/>
<path d="${houses}" fill="${house}" stroke="#dfd9ce" stroke-width="0.8"/>`
}

/**
 * Finds the streets of one rank in both directions. Lines that run across are counted on axis 1,
 * and callers walk along them with steps of axis 0, or the reverse for the other direction.
 */
const streetsOn = ({ steps }: Tile, wanted: number) =>
  [true, false].flatMap((across) =>
    steps(across ? 1 : 0, blockSize)
      .filter((line) => getStreetRank(line) === wanted)
      .map((line) => ({
        across,
        name: streetName(line, across),
        spot: (along: number) => gridToMap(across ? [along, line * blockSize] : [line * blockSize, along]),
      })),
  )

function drawStreets(tile: Tile, wanted: number[]) {
  const { zoom, metres, steps, line } = tile
  // The distance between the points of a street: half a block, or 12 pixels if that is more, which
  // keeps paths short at low zoom. Points lie at multiples of this distance, so neighbouring tiles
  // bend a street at the same places.
  const apart = Math.max(blockSize / 2, 12 * metres)
  const paths = wanted
    .filter((one) => zoom >= ranks[one].from)
    .map((one) => ({
      ...ranks[one],
      px: Math.max(ranks[one].width / metres, ranks[one].least),
      d: streetsOn(tile, one)
        .map(({ across, spot }) => line(steps(across ? 0 : 1, apart).map((step) => spot(step * apart))))
        .join(''),
    }))
  // Added to the whole stroke width, so half of it shows on each side: 0.8 pixels from zoom 14,
  // 0.4 below.
  const rim = zoom < 14 ? 0.8 : 1.6
  // All edges are drawn before all fills. Otherwise the edge of one street would cut across
  // another at each crossing.
  return [
    ...paths.map(({ d, px, edge }) => `<path d="${d}" stroke="${edge}" stroke-width="${px + rim}"/>`),
    ...paths.map(({ d, px, fill }) => `<path d="${d}" stroke="${fill}" stroke-width="${px}"/>`),
  ].join('')
}

function drawRivers({ metres, steps, line }: Tile) {
  const apart = Math.max(blockSize / 2, 12 * metres)
  const d = steps(1, riverSpacing)
    .map((river) => line(steps(0, apart).map((step) => riverSpot(river, step * apart))))
    .join('')
  // The green band is 120 metres wider than the river, so 60 metres remain visible on each bank.
  // The water is at least 2 pixels wide, so it stays visible at low zoom.
  return `<path d="${d}" stroke="${park}" stroke-width="${(riverWidth + 120) / metres}"/>
<path d="${d}" stroke="${water}" stroke-width="${Math.max(riverWidth / metres, 2)}"/>`
}
/**
 * All rivers follow the same course, moved by a multiple of riverSpacing.
 */
const riverSpot = (river: number, u: number) => gridToMap([u, riverAt(u) + river * riverSpacing])

/** Draws lakes, each with a green shore and a road around it. */
function drawLakes({ metres, middle, reach, line }: Tile) {
  // 72 directions in steps of 5 degrees. The last is 355, and the Z in the outline closes the gap
  // to 0.
  const angles = Array.from({ length: 72 }, (_, index) => (index * Math.PI) / 36)
  const outline = (lake: Lake, wider: number) => {
    const far = (angle: number) => getShoreDistance(lake, angle) + wider
    const spot = (angle: number): Spot => [
      lake.spot[0] + far(angle) * Math.cos(angle),
      lake.spot[1] + far(angle) * Math.sin(angle),
    ]
    return `${line(angles.map(spot))}Z`
  }
  // The larger shape comes first, because the water has to cover its middle. Its white stroke is
  // the road, 12 metres wide but at least 1.2 pixels, 70 metres from the shore.
  const draw = (lake: Lake) =>
    `<path d="${outline(lake, 70)}" fill="${park}" stroke="#fff" stroke-width="${Math.max(12 / metres, 1.2)}"/>
<path d="${outline(lake, 0)}" fill="${water}"/>`
  return lakesAround(middle, reach).map(draw).join('')
}

// ---------- names ----------

function nameStreets(tile: Tile) {
  const { zoom, metres, steps, spread, write } = tile
  // Names repeat after at least 300 pixels, rounded up to a power of two in metres, and never
  // after less than four blocks. At 2 metres per pixel, 600 becomes 1024.
  const apart = Math.max(4 * blockSize, 2 ** Math.ceil(Math.log2(300 * metres)))
  return ranks
    .flatMap(({ named, text }, wanted) =>
      (zoom < named ? [] : streetsOn(tile, wanted)).flatMap(({ across, name, spot }) =>
        steps(across ? 0 : 1, apart).map((step) => {
          // The first character of the name moves it by 0.5 to 3.5 blocks, so names of parallel
          // streets do not all line up. A random value of 0.5 gives 2.5 blocks.
          const middle = step * apart + (Math.floor(randomFromNumbers(name.charCodeAt(0)) * 4) + 0.5) * blockSize
          const signs = spread(name, text + 1).map((by) => spot(middle + by))
          // One character in a lake is enough to drop the name. Rivers matter only for ranks 0 and
          // 1, because larger streets are drawn over them.
          const drowned = signs.some((sign) => isInLake(sign) || (wanted < 2 && isInRiver(sign)))
          return drowned ? '' : write(name, signs, text, '#6a6f78')
        }),
      ),
    )
    .join('')
}

function nameWater({ zoom, metres, middle, reach, steps, spread, write }: Tile) {
  const colour = '#4f95b8'
  const lakes = lakesAround(middle, reach).map(({ name, spot, size: wide }) => {
    // A sixth of the lake's width in pixels, at most 22. At 10 metres per pixel a lake of 1200
    // metres gets size 20. Below 9 the name is left out.
    const px = Math.min(wide / metres / 6, 22)
    const signs = spread(name, px * 1.6).map((by): Spot => [spot[0] + by, spot[1]])
    return px < 9 ? '' : write(name, signs, px, colour)
  })
  const apart = 600 * metres
  const rivers = steps(1, riverSpacing).flatMap((river) =>
    steps(0, apart).map((step) => {
      // The distance is added along the river before the conversion, so the characters follow its
      // bends. The 0.5 puts the name in the middle of its section.
      const signs = spread('澜江', 30).map((by) => riverSpot(river, (step + 0.5) * apart + by))
      return zoom < 13 ? '' : write('澜江', signs, 14, colour)
    }),
  )
  return [...lakes, ...rivers].join('')
}

const nameDistricts = ({ steps, spread, write }: Tile) =>
  steps(0, districtSize)
    .flatMap((column) =>
      steps(1, districtSize).map((row) => {
        // Only the middle of the name is converted from the grid. The characters are then spread
        // on the map itself, so the name stays horizontal.
        const [x, y] = gridToMap([column * districtSize + 1600, row * districtSize - 1800])
        const name = districtName(column, row)
        const signs = spread(name, 18).map((by): Spot => [x + by, y])
        return write(name, signs, 15, '#8a9099')
      }),
    )
    .join('')

function namePlaces({ zoom, at, steps }: Tile, known: Landmark[]) {
  const draw = ({ title, location, colour }: Landmark, px: number) => {
    const [x, y] = at(toSpot(location))
    // The margin keeps places just outside the tile, because their names can reach into it.
    if (x < -80 || x > size + 80 || y < -30 || y > size + 30) return ''
    return `<circle cx="${x}" cy="${y}" r="${px / 3}" fill="${colour}" stroke-width="1.5"/><text x="${x}" y="${y + px * 1.2}" font-size="${px}" fill="${colour}">${escapeHtml(title)}</text>`
  }
  // Pixel positions of the known places. Other places closer than 80 pixels sideways and 30 in
  // height give way to them, but are not compared with each other.
  const taken = known.map((one) => at(toSpot(one.location)))
  const isFree = ({ location }: Landmark) => {
    const [x, y] = at(toSpot(location))
    return !taken.some(([knownX, knownY]) => Math.abs(knownX - x) < 80 && Math.abs(knownY - y) < 30)
  }
  const others = steps(0, blockSize).flatMap((column) =>
    steps(1, blockSize).flatMap((row) => {
      // Zoom 15 shows only known places. Zoom 16 adds one place in every second block, like the
      // fields of a chessboard, zoom 17 up to two in each block and zoom 18 up to three.
      const shown = zoom > 16 || (zoom === 16 && (column + row) % 2)
      return shown
        ? placesInBlock(column, row)
            .slice(0, zoom - 15)
            .filter(isFree)
        : []
    }),
  )
  // Known places come last and larger, so they lie on top where names still touch.
  return [...others.map((one) => draw(one, 10)), ...known.map((one) => draw(one, 12))].join('')
}
