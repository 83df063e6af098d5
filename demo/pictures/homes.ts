/*
 * Builds the picture of a home as one string of SVG. drawHome takes the part of the name before
 * the first dash to choose a view, then gives that view the whole name. The views join strings
 * from building, outside, room and plan, and later strings cover earlier ones. The same name is
 * also the text from which colours, window light and sizes are derived, so nothing is stored
 * between calls.
 */
import { drawEmoji, pickByText, randomFromText, svg } from './art.ts'

const range = (count: number) => Array.from({ length: count }, (_, at) => at)
const walls = ['#f1e4d2', '#e6e9e4', '#f3dfd6', '#dfe8ee', '#efe8d6']
const floors = ['#d8b48a', '#c9a27a', '#b8b3aa', '#dcc4a4']

/** An apartment building. Some of its windows are lit. */
function building(name: string, x: number, width: number, storeys: number) {
  const wall = pickByText(walls, name + x)
  // The ground is at y 500 and y grows downwards, so 7 storeys of 46 put the roof at 178.
  const top = 500 - storeys * 46
  const columns = Math.floor(width / 52)
  const windows = range(storeys * columns).map((at) => {
    // Windows are numbered row by row from the top: with 3 columns, window 7 is in column 1 of
    // storey 2, counted from zero.
    const [column, storey] = [at % columns, Math.floor(at / columns)]
    const light = randomFromText(`${name}${x}${at}`) > 0.75 ? '#ffe3a1' : '#9cc0d3'
    return `<rect x="${x + 14 + column * 52}" y="${top + 14 + storey * 46}" width="32" height="24" rx="2" fill="${light}"/>`
  })
  return `<rect x="${x}" y="${top}" width="${width}" height="${500 - top}" fill="${wall}"/><rect x="${x - 6}" y="${top - 10}" width="${width + 12}" height="12" fill="#7b858c"/>${windows.join('')}`
}

/**
 * The ground comes after the content, so it covers whatever reaches below y 500.
 */
const outside = (content: string) =>
  `<rect width="800" height="600" fill="#cfe6ee"/><circle cx="660" cy="100" r="46" fill="#fff3cf"/><path d="M0 380Q200 290 420 370T800 340V600H0Z" fill="#b7d3c4"/>
  ${content}<path d="M0 500H800V600H0Z" fill="#a9c79a"/><path d="M300 500H500L560 600H240Z" fill="#d9d2c5"/>`

function room(name: string, ...things: [thing: string, x: number, size: number][]) {
  const window = randomFromText(`${name}window`) > 0.5 ? 90 : 470
  // Each thing stands on y 520, below the floor's edge at 440, so a couch of size 330 starts at y
  // 190.
  return `<rect width="800" height="440" fill="${pickByText(walls, name)}"/><path d="M0 440H800V600H0Z" fill="${pickByText(floors, name)}"/><path d="M0 432H800V442H0Z" fill="#fff" opacity=".6"/>
  <rect x="${window}" y="70" width="240" height="210" rx="6" fill="#fff"/><rect x="${window + 12}" y="82" width="216" height="186" fill="#bfe0ea"/><path d="M${window + 12} 268V220Q${window + 110} 170 ${window + 228} 226V268Z" fill="#8dbb98"/><path d="M${window + 116} 82h8v186h-8z" fill="#fff"/>
  ${things.map(([thing, x, size]) => drawEmoji(thing, x, 520 - size, size)).join('')}`
}

/** The floor plan of a flat. */
const plan = (name: string) => {
  const [across, down] = [300 + 160 * randomFromText(name), 240 + 110 * randomFromText(`${name}down`)]
  const wall = 'fill="none" stroke="#3c4650" stroke-width="10"'
  // The walls stop 60 and 70 short of the point where they meet, which leaves the doorways. With
  // across 380 and down 300, they end at y 240 and x 310.
  return `<rect width="800" height="600" fill="#fbfaf7"/><rect x="130" y="90" width="540" height="420" fill="#f6ecdc"/><rect x="130" y="90" width="${across - 130}" height="${down - 90}" fill="#e3edf5"/><rect x="${across}" y="${down}" width="${670 - across}" height="${510 - down}" fill="#e5f1e4"/>
  <path d="M130 90H670V510H130Z M${across} 90V${down - 60} M130 ${down}H${across - 70} M${across} ${down}H670 M${across} ${down}V510" ${wall}/>
  ${drawEmoji('bed', 170, 120, 90)}${drawEmoji('couch-and-lamp', across + 40, 120, 100)}${drawEmoji('bathtub', across + 40, down + 40, 70)}${drawEmoji('pot-of-food', 170, down + 50, 60)}`
}

const views: Record<string, (name: string) => string> = {
  tower: (name) => outside(building(name, 110, 170, 7) + building(name, 330, 224, 10) + building(name, 600, 120, 6)),
  // The tree is added after outside, so it stands in front of the grass.
  court: (name) =>
    outside(building(name, 40, 328, 5) + building(name, 430, 328, 6)) + drawEmoji('deciduous-tree', 330, 360, 180),
  garden: (name) =>
    outside(building(name, 250, 300, 4)) +
    drawEmoji('deciduous-tree', 40, 300, 240) +
    drawEmoji('house-with-garden', 540, 340, 190) +
    drawEmoji('sunflower', 470, 480, 70),
  living: (name) => room(name, ['couch-and-lamp', 220, 330], ['potted-plant', 610, 170], ['framed-picture', 40, 110]),
  bedroom: (name) => room(name, ['bed', 240, 320], ['books', 80, 90], ['teddy-bear', 620, 110]),
  kitchen: (name) => room(name, ['cooking', 300, 200], ['pot-of-food', 120, 150], ['teapot', 560, 140]),
  balcony: (name) => room(name, ['chair', 280, 240], ['potted-plant', 90, 180], ['sunflower', 590, 160]),
  plan,
}

/** Draws a home by view and id: "living-20201". The id varies the colours and sizes. */
export function drawHome(name: string) {
  const [view] = name.split('-')
  // servePicture turns this error into a 404 picture.
  if (!views[view]) throw new Error(`no view "${view}"`)
  return svg(800, 600, views[view](name))
}
