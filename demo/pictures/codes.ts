import encodeQR from 'qr'

/** Returns a QR code as SVG. `place` holds attributes for its position in another drawing. */
export const drawQrCode = (text: string, place = '') =>
  encodeQR(text, 'svg', { border: 2 }).replace(
    '<svg',
    `<svg ${place} style="background: #fff; shape-rendering: crispEdges"`,
  )
