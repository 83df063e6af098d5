/**
 * Returns the pictures from the RTF that word processors copy together with their HTML. The order is the same as in the
 * HTML.
 */
function picturesInRtf(rtf: string) {
  const [, ...parts] = rtf.split(/\\(?=(?:png|jpeg)blip)/)
  return parts.map((part) => {
    const [digits] = part.replace(/^\w+|\{[^{}]*\}|\\[a-z]+-?\d*|\s/g, '').split('}')
    const bytes = new Uint8Array(digits.length / 2).map((_, at) =>
      Number.parseInt(digits.slice(2 * at, 2 * at + 2), 16),
    )
    return new Blob([bytes], { type: `image/${part.split('blip')[0]}` })
  })
}

/**
 * Parses pasted HTML. `pictures` must be uploaded, because other users can't load them from their current address.
 * `files` contains their data in the same order. A file is empty if the clipboard doesn't contain the picture.
 */
export function parsePastedHtml(clipboard: DataTransfer) {
  const html = new DOMParser().parseFromString(clipboard.getData('text/html'), 'text/html')
  const web = ['http:', 'https:', location.protocol]
  const pictures = [...html.images].filter(({ src }) => src && !web.includes(new URL(src).protocol))
  // Word processors only refer to files on the writer's computer. The clipboard has the data of these pictures in a
  // different place.
  const named = pictures.filter(({ src }) => !/^(data|blob):/.test(src))
  const offered = named.length ? [picturesInRtf(clipboard.getData('text/rtf')), [...clipboard.files]] : []
  const found = offered.find(({ length }) => length === named.length) ?? []
  const files = pictures.map(async (picture) => {
    const at = named.indexOf(picture)
    if (at >= 0) return found[at] ?? new Blob()
    const reply = await fetch(picture.src).catch(() => undefined)
    return (await reply?.blob()) ?? new Blob()
  })
  return { html, pictures, files }
}
