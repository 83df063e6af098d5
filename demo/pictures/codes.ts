import encodeQR from 'qr'

/** A code to scan, which holds a text. `place` says where it stands within another drawing. */
export const drawQrCode = (text: string, place = '') =>
  encodeQR(text, 'svg', { border: 2 }).replace(
    '<svg',
    `<svg ${place} style="background: #fff; shape-rendering: crispEdges"`,
  )
