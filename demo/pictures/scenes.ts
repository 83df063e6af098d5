/*
 * Builds a view of the city from layers of SVG. drawScene chooses a function by place and a set of
 * colours by season, and the function joins its layers from back to front, so the order of the
 * strings decides what hides what. The small functions for hills, boats and houses take a position
 * and return one layer. Random shapes come from texts made of a name and an index, not from a
 * state that is kept. The gradients use the fixed ids "sky" and "water", so a scene may hold one
 * of each.
 */
import { drawEmoji, randomFromText, svg } from './art.ts'

/**
 * Colours of a season: the sky and the water from top to bottom, the hills from far to near, and the leaves. `wind` is
 * the colour of petals, leaves or snow in the air.
 */
const seasons = {
  spring: {
    sky: ['#a9d9e8', '#fdf0e6'],
    hills: ['#c3dccf', '#9ccbae', '#74b48c'],
    water: ['#b5e0e2', '#7fc2cc'],
    leaf: '#8cc46f',
    wind: '#f7a9bf',
  },
  summer: {
    sky: ['#6fc0e6', '#e2f5f4'],
    hills: ['#a5d3c9', '#6fb89a', '#3f9a74'],
    water: ['#8fd6dc', '#3f9fb5'],
    leaf: '#4fa35e',
    wind: '',
  },
  autumn: {
    sky: ['#9cc6da', '#fde7c8'],
    hills: ['#d9cdb0', '#d9a566', '#c07a45'],
    water: ['#bcd8d6', '#6f9fae'],
    leaf: '#dd8f3a',
    wind: '#e0672f',
  },
  winter: {
    sky: ['#b8cbdc', '#f3f4f6'],
    hills: ['#dbe4ea', '#c3d2dc', '#a5bbc9'],
    water: ['#cfdfe7', '#8fb0c2'],
    leaf: '#f5f8fa',
    wind: '#fff',
  },
}
type Season = (typeof seasons)[keyof typeof seasons]

const width = 1500
const height = 720
const range = (count: number) => Array.from({ length: count }, (_, at) => at)

/** A row of hills, which rise up to `rise` above `level`. */
function hills(name: string, level: number, rise: number, colour: string) {
  // Seven tops, 250 apart, reach from x 0 to 1500, the full width. y grows downwards, so the rise
  // is subtracted.
  const tops = range(7).map((at) => `${at * 250} ${level - rise * randomFromText(`${name}hill${at}`)}`)
  const [first, ...rest] = tops
  // Each S curve needs a control point before its top. rest leaves out the first top, so index 0
  // belongs to the top at x 250 and its control point is at 125, halfway. The path then goes down
  // to the bottom edge and back to x 0 to close the area.
  return `<path d="M${first}${rest.map((top, at) => `S${at * 250 + 125} ${level - rise * randomFromText(`${name}dip${at}`)} ${top}`).join('')}V${height}H0Z" fill="${colour}"/>`
}

const sky = ({ sky: [top, low] }: Season, sun = 1140) =>
  `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="${top}"/><stop offset=".7" stop-color="${low}"/></linearGradient>
  <rect width="${width}" height="${height}" fill="url(#sky)"/><circle cx="${sun}" cy="170" r="110" fill="#fff" opacity=".25"/><circle cx="${sun}" cy="170" r="62" fill="#fff4d2"/>`

/**
 * The 16 streaks get longer towards the front, from 90 to 225, which gives depth. With level 430
 * they lie at y 448 to 673.
 */
const water = ({ water: [top, low] }: Season, level: number) =>
  `<linearGradient id="water" x2="0" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${low}"/></linearGradient>
  <rect y="${level}" width="${width}" height="${height - level}" fill="url(#water)"/>${range(16)
    .map((at) => {
      const y = level + 18 + at * 15
      const x = randomFromText(`water${at}`) * 1300
      return `<rect x="${x}" y="${y}" width="${90 + at * 9}" height="4" rx="2" fill="#fff" opacity=".35"/>`
    })
    .join('')}`

/**
 * The storeys are stacked from the bottom: half shrinks from 46 to 18 while y climbs by 40 each
 * time, so the last roof ends at -200, and the spire starts at -196 to leave no gap.
 */
const pagoda = (x: number, foot: number, colour: string) =>
  `<g transform="translate(${x} ${foot})" fill="${colour}">${range(5)
    .map((at) => {
      const half = 46 - at * 7
      const y = -40 * at
      return `<path d="M${-half + 12} ${y}h${2 * half - 24}v-30h${-2 * half + 24}z"/><path d="M${-half - 12} ${y - 26}q12 -2 ${half - 8} -14h40q${half - 20} 12 ${half - 8} 14z"/>`
    })
    .join('')}<path d="M-3 -196h6v-44h-6z"/></g>`

/**
 * The arches are painted shapes and not holes, so their colour stays the same in each season.
 */
const bridge = (x: number, level: number) =>
  `<g transform="translate(${x} ${level})"><path d="M0 6Q230 -120 460 6V30H0Z" fill="#b9b3a8"/><path d="M0 0Q230 -128 460 0" fill="none" stroke="#8f897e" stroke-width="10"/>
  ${[90, 230, 370].map((arch, at) => `<path d="M${arch - 48} 32a48 ${at === 1 ? 66 : 44} 0 0 1 96 0z" fill="#8fb9c4"/>`).join('')}</g>`

const boat = (x: number, y: number) =>
  `<g transform="translate(${x} ${y})"><path d="M0 0H170Q150 34 120 34H46Q14 34 0 0Z" fill="#7a5138"/><path d="M44 0Q84 -58 128 0Z" fill="#c79a5e"/><path d="M52 -2Q84 -46 120 -2Z" fill="#a97a44"/><path d="M18 46H156" stroke="#fff" stroke-width="5" opacity=".4"/></g>`

const ferry = (x: number, y: number) =>
  `<g transform="translate(${x} ${y})"><path d="M150 -86H178L172 -112H146Z" fill="#cc3522"/><path d="M66 -86H206V-56H52Z" fill="#fffdf8"/><path d="M34 -56H226V0H20Z" fill="#e9eef0"/>
  <path d="M74 -78H196M62 -42H212" stroke="#5b8ea6" stroke-width="14" stroke-dasharray="18 9"/><path d="M0 -10H250Q246 30 220 30H44Q14 30 0 -10Z" fill="#2f5f7c"/><path d="M4 -4H249" stroke="#fffdf8" stroke-width="5"/><path d="M24 42H236" stroke="#fff" stroke-width="5" opacity=".4"/></g>`

const sailingBoat = (x: number, y: number) =>
  `<g transform="translate(${x} ${y})"><path d="M76 -14V-150L148 -14Z" fill="#fffdf8"/><path d="M66 -14V-124L14 -14Z" fill="#f3c95c"/><path d="M68 -156h6V0h-6z" fill="#7a5138"/><path d="M0 -8H160Q146 24 122 24H34Q8 24 0 -8Z" fill="#c8553d"/><path d="M20 34H140" stroke="#fff" stroke-width="5" opacity=".4"/></g>`

/** Petals, leaves or snow in the air. */
const drift = (name: string, { wind }: Season) =>
  wind &&
  range(26)
    .map((at) => {
      // Each value has its own salt, or x, y and turn would come from the same text and the pieces
      // would lie on one diagonal. In summer the empty wind ends drift before this, with an empty
      // string.
      const [x, y, turn] = ['x', 'y', 'turn'].map((salt) => randomFromText(`${name}${salt}${at}`))
      const long = wind === '#fff' ? 5 : 9
      return `<ellipse cx="${x * width}" cy="${y * height}" rx="${long}" ry="5" fill="${wind}" transform="rotate(${turn * 180} ${x * width} ${y * height})"/>`
    })
    .join('')

/** Lotus grows only in summer, the season with an empty `wind`. */
const lotus = ({ wind }: Season) =>
  wind
    ? ''
    : range(7)
        .map((at) => {
          const [x, y] = [950 + at * 76, 640 + 30 * (at % 3)]
          return `<ellipse cx="${x}" cy="${y}" rx="62" ry="17" fill="#3f9a68"/>${at % 2 ? drawEmoji('lotus', x - 34, y - 62, 68) : ''}`
        })
        .join('')

const branch = (season: Season) =>
  range(9)
    .map((at) => {
      const x = 20 + at * 36
      // The strand at index 3 is the longest, with 300; the lengths fall by 34 per step to 198 on
      // the left and 130 on the right.
      const length = 300 - Math.abs(at - 3) * 34
      return `<path d="M${x} 0q${10 - at * 4} ${length / 2} ${18 - at * 6} ${length}" fill="none" stroke="${season.leaf}" stroke-width="9" stroke-linecap="round" stroke-dasharray="20 10"/>`
    })
    .join('')

/**
 * foot is the ground line and h the height of the wall alone. The roof adds 44 above it and 16 on
 * each side, so the eaves of neighbours overlap if the gap is smaller than 32.
 */
const house = (x: number, foot: number, w: number, h: number, wall = '#fbf8f1') =>
  `<g transform="translate(${x} ${foot - h})"><rect width="${w}" height="${h}" fill="${wall}"/><path d="M-16 4Q${w * 0.12} -4 ${w * 0.2} -44H${w * 0.8}Q${w * 0.88} -4 ${w + 16} 4Z" fill="#4b535b"/><path d="M-16 4H${w + 16}V12H-16Z" fill="#343b42"/>
  <rect x="${w * 0.16}" y="${h * 0.24}" width="${w * 0.26}" height="${h * 0.24}" fill="#8a5f43"/><rect x="${w * 0.58}" y="${h * 0.24}" width="${w * 0.26}" height="${h * 0.24}" fill="#8a5f43"/><rect x="${w * 0.38}" y="${h * 0.62}" width="${w * 0.24}" height="${h * 0.38}" fill="#6b4630"/></g>`

const lantern = (x: number, y: number, size = 1) =>
  `<g transform="translate(${x} ${y}) scale(${size})"><path d="M0 -40V0M0 52V86" stroke="#b8862f" stroke-width="4"/><ellipse cy="26" rx="34" ry="28" fill="#cc3522"/><ellipse cy="26" rx="16" ry="28" fill="#f0694f"/><path d="M-16 -4H16V2H-16ZM-16 50H16V56H-16Z" fill="#e3b04b"/></g>`

const lighthouse = (x: number, foot: number) =>
  `<g transform="translate(${x} ${foot})"><path d="M-44 0L-28 -250H28L44 0Z" fill="#fffdf8"/><path d="M-41 -50L-38 -100H38L41 -50ZM-34 -150L-31 -200H31L34 -150Z" fill="#cc3522"/><path d="M-38 -250H38V-262H-38Z" fill="#46515a"/><rect x="-22" y="-304" width="44" height="42" fill="#ffe9a6"/><path d="M-30 -304L0 -340L30 -304Z" fill="#46515a"/></g>`

const places: Record<string, (season: Season, name: string) => string> = {
  // The pagoda comes before the near hills, which can hide its foot, and the water comes after the
  // hills to cut them off at y 430. The hills use fixed names, so their shape is the same in each
  // season.
  lake: (season, name) =>
    sky(season) +
    hills('far', 360, 190, season.hills[0]) +
    pagoda(330, 378, '#6d7c78') +
    hills('near', 400, 120, season.hills[1]) +
    hills('shore', 428, 70, season.hills[2]) +
    water(season, 430) +
    bridge(760, 428) +
    boat(420, 540) +
    lotus(season) +
    branch(season) +
    drift(name, season),

  // The quay starts at y 466 and is painted after the houses, so it covers their feet at 470.
  harbour: (season, name) =>
    sky(season, 960) +
    hills(name, 380, 90, season.hills[0]) +
    water(season, 410) +
    [0, 1, 2, 3]
      .map((at) =>
        house(40 + at * 150, 470, 132, 130 + 26 * (at % 2), ['#e9c9a2', '#d98f73', '#a9c3c9', '#ecdcb8'][at]),
      )
      .join('') +
    `<path d="M0 466H720L780 500H0Z" fill="#a39c92"/><path d="M1180 480Q1290 420 1420 480L1500 500H1120Z" fill="#8d9a92"/>` +
    lighthouse(1300, 450) +
    sailingBoat(860, 480) +
    ferry(480, 620) +
    drift(name, season),

  // The left row ends at x 700 and the right row starts at 830, which leaves space for the canal.
  // That is a path of its own because water would fill the whole width.
  street: (season, name) =>
    sky(season, 760) +
    hills(name, 300, 120, season.hills[1]) +
    range(5)
      .map((at) => house(at * 150 - 40, 500, 140, 210 - 24 * (at % 3)))
      .join('') +
    range(5)
      .map((at) => house(830 + at * 150, 500, 140, 186 + 24 * (at % 3)))
      .join('') +
    `<path d="M0 500H1500V720H0Z" fill="#b9b3aa"/>` +
    `<path d="M640 500H900L1060 720H480Z" fill="${season.water[1]}"/>` +
    bridge(540, 520) +
    range(8)
      .map((at) => lantern(70 + at * 195, 60 + 22 * (at % 2), 0.9))
      .join('') +
    drift(name, season),

  // The hills come nearer and get flatter: levels 360, 430 and 500 with rises of 220, 180 and 140.
  tea: (season, name) =>
    sky(season, 420) +
    season.hills.map((colour, at) => hills(`${name}${at}`, 360 + at * 70, 220 - at * 40, colour)).join('') +
    range(9)
      .map(
        (at) =>
          `<path d="M-20 ${470 + at * 32}Q400 ${380 + at * 38} 780 ${480 + at * 30}T1540 ${440 + at * 34}" fill="none" stroke="${season.leaf}" stroke-width="17" stroke-linecap="round" stroke-dasharray="46 8"/>`,
      )
      .join('') +
    house(1060, 440, 150, 104) +
    drift(name, season),

  // The evening sky replaces the colours of the season, and no other layer here uses them, so the
  // market looks the same all year.
  market: (season, name) =>
    sky({ ...season, sky: ['#23264f', '#7a4b74'] }, 1200) +
    hills(name, 380, 140, '#2d2f5c') +
    range(10)
      .map((at) => house(at * 152 - 10, 500, 140, 150 + 30 * (at % 3), ['#f1c27d', '#e8a87c', '#f3d6a0'][at % 3]))
      .join('') +
    `<rect y="500" width="${width}" height="220" fill="#4a4468"/>` +
    range(5)
      .map(
        (at) =>
          `<g transform="translate(${60 + at * 290} 470)"><path d="M0 0H220L240 54H-20Z" fill="${['#cc3522', '#2f7d6d', '#e0a030'][at % 3]}"/><rect x="4" y="54" width="212" height="92" fill="#fff2d6"/>${drawEmoji(['roasted-sweet-potato', 'dumpling', 'oden', 'candy', 'fried-shrimp'][at], 66, 48, 88)}</g>`,
      )
      .join('') +
    range(9)
      .map((at) => lantern(40 + at * 175, 90 + 34 * (at % 2)))
      .join(''),
}

/** A view of the city in a season: "lake", "harbour", "street", "tea" or "market". */
export function drawScene(name: string, season: string) {
  if (!places[name]) throw new Error(`no scene "${name}"`)
  // An unknown season falls back to summer, whereas an unknown place is an error that servePicture
  // answers with 404.
  return svg(width, height, places[name](seasons[season as keyof typeof seasons] ?? seasons.summer, name))
}
