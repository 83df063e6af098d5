import { createRequire } from 'node:module'

interface IconSet {
  icons: Record<string, { body: string }>
  aliases?: Record<string, { parent: string }>
}
const load = createRequire(import.meta.url)
const sets: Record<string, IconSet> = {}

function body(set: string, name: string) {
  // Load an icon set only when a picture needs it: each has several megabytes.
  sets[set] ??= load(`@iconify-json/${set}/icons.json`) as IconSet
  const { icons, aliases } = sets[set]
  const found = icons[aliases?.[name]?.parent ?? name]
  if (!found) throw new Error(`no "${name}" in ${set}`)
  return found.body
}

let drawn = 0

/** Returns a coloured drawing. `size` is its width and height, `turn` its rotation in degrees. */
export function drawEmoji(name: string, x: number, y: number, size: number, turn = 0) {
  // Drawings in the same SVG need different ids.
  const own = `a${drawn++}-`
  const drawing = body('fluent-emoji-flat', name).replace(/(\bid="|url\(#|href="#)/g, `$1${own}`)
  return `<g transform="translate(${x} ${y}) scale(${size / 32}) rotate(${turn} 16 16)">${drawing}</g>`
}

/** Returns an icon in one colour. */
export const drawSymbol = (name: string, x: number, y: number, size: number, colour: string) =>
  `<g transform="translate(${x} ${y}) scale(${size / 24})" color="${colour}">${body('tabler', name)}</g>`

/** Returns a number from 0 to 1. The same text always returns the same number. */
export function randomFromText(text: string) {
  let hash = 2166136261
  for (const character of text) hash = Math.imul(hash ^ character.codePointAt(0)!, 16777619)
  hash = Math.imul(hash ^ (hash >>> 15), 2246822507)
  return ((hash ^ (hash >>> 13)) >>> 0) / 2 ** 32
}
export const pickByText = <T>(choices: readonly T[], text: string) =>
  choices[Math.floor(randomFromText(text) * choices.length)]

/** The drawing fills its box, as with `object-fit: cover`. */
export const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" preserveAspectRatio="xMidYMid slice">${content}</svg>`
