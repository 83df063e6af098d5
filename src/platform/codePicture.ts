import { decodeQR } from 'qr/decode.js'

/** Enough to tell the squares of a code apart, however large the photo is. */
const longest = 1000

/** What the QR code in a picture holds, if there is one that can be read. */
export async function codeIn(file: Blob): Promise<string | undefined> {
  const picture = new Image()
  picture.src = URL.createObjectURL(file)
  try {
    await picture.decode()
    const { naturalWidth, naturalHeight } = picture
    const scale = longest / Math.max(naturalWidth, naturalHeight)
    const [width, height] = [naturalWidth, naturalHeight].map((side) => Math.round(side * scale))
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d')!
    context.fillStyle = '#fff'
    context.fillRect(0, 0, width, height)
    context.drawImage(picture, 0, 0, width, height)
    return decodeQR(context.getImageData(0, 0, width, height), { timeLimit: 1000 })
  } catch {
    return undefined
  } finally {
    URL.revokeObjectURL(picture.src)
  }
}
