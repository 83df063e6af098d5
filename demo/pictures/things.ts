/*
 * Builds SVG pictures from short names: still lifes, portraits, store logos, storefronts and offer
 * cards. The name is both the list of objects and the key for the palette, so no colour has to be
 * stored with a member, store or article. In names that hold several objects, "_" separates them
 * and the first is the main one. Each function computes its positions, then joins the shapes into
 * one string for svg. SVG paints in document order, so the order inside those strings decides what
 * covers what.
 */
import { escapeHtml } from '../city/escapeHtml.ts'
import { drawEmoji, pickByText, randomFromText, svg } from './art.ts'

/** Colours of the wall, the light on the wall, and the table. */
const rooms = [
  ['#fbe9d7', '#fff6ec', '#e7bf93'],
  ['#dcefe6', '#f2fbf6', '#a9cdb8'],
  ['#fde4dd', '#fff5f1', '#efb5a4'],
  ['#e2ecf8', '#f5f9fe', '#b3c9e4'],
  ['#fdf0c9', '#fffbeb', '#ecd08a'],
  ['#ebe5f6', '#f9f6fe', '#c5b8e2'],
  ['#dff0f2', '#f3fbfc', '#a5ced3'],
]
const signColours = ['#c8553d', '#2f7d6d', '#3d6b9c', '#b98a2f', '#7b5a8c', '#4f7a45', '#a3526a', '#2d7f93']

/**
 * Draws objects on a table, the main one first: "steaming-bowl_chopsticks". "-2" at the end shows them from another
 * side.
 */
export function goods(name: string) {
  // The lazy group leaves a final "-digit" to the second group: "steaming-bowl_fish-2" gives
  // things "steaming-bowl_fish" and side "2", while the hyphen inside "steaming-bowl" stays. An
  // empty name doesn't match, and the destructuring then throws.
  const [, things, side = ''] = name.match(/^(.+?)(?:-(\d))?$/)!
  const [main, ...others] = things.split('_')
  // Only the main object and the side choose the colours, so changing the objects around it keeps
  // the room.
  const [wall, light, table] = pickByText(rooms, main + side)
  const hand = randomFromText(side + main) > 0.5 ? 1 : -1
  const around = others.map((thing, at) => {
    const size = 190 - 14 * at
    // Objects alternate between the two sides and move outwards by 50 after each pair. With hand 1
    // the first four stand at x 204, 596, 154 and 646, with sizes 190, 176, 162 and 148; hand -1
    // mirrors them.
    const x = 400 + hand * (at % 2 ? 1 : -1) * (196 + 50 * Math.floor(at / 2))
    // Odd positions stand 30 higher on the table, which makes them look further away.
    const foot = 474 - 30 * (at % 2)
    return `<ellipse cx="${x}" cy="${foot}" rx="${size * 0.4}" ry="14" opacity=".12"/>${drawEmoji(thing, x - size / 2, foot - size, size)}`
  })
  // The second object comes before the main one and so lies behind it; the first and the rest come
  // after and overlap it. Missing objects need the empty fallback, or the text "undefined" would
  // end up in the picture.
  return svg(
    800,
    600,
    `<rect width="800" height="600" fill="${wall}"/><circle cx="${400 + hand * 60}" cy="250" r="270" fill="${light}"/>
    <path d="M0 400Q400 372 800 400V600H0Z" fill="${table}"/><path d="M0 400Q400 372 800 400V412Q400 384 0 412Z" fill="#fff" opacity=".35"/>
    ${around[1] ?? ''}<ellipse cx="400" cy="478" rx="170" ry="24" opacity=".14"/>${drawEmoji(main, 216, 112, 368, side ? hand * 8 : 0)}${around[0] ?? ''}${around.slice(2).join('')}`,
  )
}

/** Draws a portrait: "woman-cook-light". */
export function drawPortrait(name: string) {
  // The added words make the key differ from the bare name, so the choice is separate from the one
  // that goods makes for the same text.
  const [wall, , shade] = pickByText(rooms, `${name} at home`)
  return svg(
    400,
    400,
    `<rect width="400" height="400" fill="${wall}"/><circle cx="200" cy="215" r="165" fill="${shade}" opacity=".55"/>${drawEmoji(name, 30, 40, 340)}`,
  )
}

/** Draws the round sign of a store. */
export function drawLogo(name: string) {
  const colour = pickByText(signColours, name)
  return svg(
    400,
    400,
    `<rect width="400" height="400" fill="${colour}"/><circle cx="200" cy="200" r="162" fill="#fffaf2"/>
    <circle cx="200" cy="200" r="150" fill="none" stroke="${colour}" stroke-width="4" opacity=".5"/>${drawEmoji(name, 90, 90, 220)}`,
  )
}

/** Draws the front of a store: "books_notebook". The first object is also on its sign. */
export function drawStore(name: string) {
  const things = name.split('_')
  // Uses the palette of drawLogo but keys it by the first object alone, whereas drawLogo takes its
  // whole name.
  const colour = pickByText(signColours, things[0])
  const wall = pickByText(['#f4e7d3', '#efe9e1', '#e9eee6', '#f3e3dc'], things[0])
  // Fourteen stripes of 44 run from x 92 to 708. The arc radius of 22 is half a stripe, so each
  // one ends in a half circle.
  const stripes = Array.from(
    { length: 14 },
    (_, at) => `<path d="M${92 + at * 44} 232h44v52a22 22 0 0 1-44 0z" fill="${at % 2 ? '#fffaf2' : colour}"/>`,
  )
  // The window has three spots, and the remainder repeats short lists: "books_notebook" shows
  // books, notebook, books. Objects after the third are left out. Their lower edge, 362 + 92 =
  // 454, is the top of the shelf.
  const window = [0, 1, 2].map((at) => drawEmoji(things[at % things.length], 152 + at * 104, 362, 92))
  // The goods follow the glass and the shelf, and the plants follow the pavement, because an
  // earlier place would hide them in part. Both plants end at y 548, just below the edge of the
  // pavement at 540.
  return svg(
    800,
    600,
    `<rect width="800" height="600" fill="#cfe6ee"/><circle cx="700" cy="80" r="44" fill="#fff3cf"/>
    <path d="M0 300Q120 210 260 290T560 250T800 300V600H0Z" fill="#b7d3c4"/><rect x="70" y="70" width="660" height="470" fill="${wall}"/>
    <path d="M50 76L90 34H710L750 76Z" fill="#5b6770"/><path d="M50 76H750V88H50Z" fill="#46515a"/>
    <rect x="110" y="122" width="580" height="90" rx="10" fill="${colour}"/><circle cx="400" cy="168" r="58" fill="#fffaf2"/>${drawEmoji(things[0], 357, 125, 86)}
    <rect x="134" y="320" width="332" height="170" rx="6" fill="#8fb7c4"/><rect x="144" y="330" width="312" height="150" fill="#e8f5f7"/>
    <path d="M144 330h90l-90 110z" fill="#fff" opacity=".5"/><rect x="134" y="454" width="332" height="14" fill="#b88a5a"/>${window.join('')}
    <rect x="520" y="318" width="132" height="222" rx="6" fill="#8a5f3f"/><rect x="534" y="332" width="104" height="130" fill="#e8f5f7"/><circle cx="628" cy="490" r="7" fill="#f1d08a"/>
    ${stripes.join('')}<path d="M0 540H800V600H0Z" fill="#b9b3aa"/><path d="M0 540H800V548H0Z" fill="#a39c92"/>${drawEmoji('potted-plant', 462, 452, 96)}${drawEmoji('potted-plant', 668, 462, 86)}`,
  )
}

/** Draws a card with a title and a subtitle: "一起团|三人成团". "-tall" at the end of `name` makes the card square. */
export function drawOffer(name: string, text: string) {
  const [, thing, tall] = name.match(/^(.+?)(-tall)?$/)!
  // Escaping keeps characters such as "<" and "&" from breaking the markup. Without a "|" the
  // subtitle is empty, and text after a second "|" is dropped.
  const [title, line = ''] = text.split('|').map(escapeHtml)
  const [wall, light, shade] = pickByText(rooms, thing)
  const [width, height, size] = tall ? [400, 400, 250] : [430, 200, 130]
  // The object is placed by its centre and foot. The wide card gives x = 430 - 78 = 352 and foot
  // 180, so the object spans 287 to 417; the square one gives x 250 and foot 380.
  const [x, foot] = [width - size * 0.6, height - 20]
  // The clip rounds the corners and cuts the circle of light, which on the square card reaches x
  // 430, beyond the width of 400. The text stays outside the clipped group.
  return svg(
    width,
    height,
    `<clipPath id="card"><rect width="${width}" height="${height}" rx="18"/></clipPath><g clip-path="url(#card)">
    <rect width="${width}" height="${height}" fill="${wall}"/><circle cx="${x}" cy="${foot - size / 2}" r="${size * 0.72}" fill="${light}"/>
    <ellipse cx="${x}" cy="${foot}" rx="${size * 0.42}" ry="9" fill="${shade}"/>${drawEmoji(thing, x - size / 2, foot - size, size)}</g>
    <g font-family="system-ui, 'PingFang SC', 'Noto Sans CJK SC', sans-serif" fill="#1f2329"><text x="28" y="62" font-size="38" font-weight="700">${title}</text><text x="28" y="100" font-size="25" opacity=".65">${line}</text></g>`,
  )
}
