import { decodeQR } from 'qr/decode.js'
import { decodePicture, drawScaled } from './media'

/** The longer side of the scaled picture, in px. QR codes are still readable at this size. */
const longest = 1000

export async function decodeQrCode(file: Blob): Promise<string | undefined> {
  try {
    const picture = await decodePicture(file)
    const canvas = drawScaled(picture, longest / Math.max(picture.naturalWidth, picture.naturalHeight))
    const { width, height } = canvas
    return decodeQR(canvas.getContext('2d')!.getImageData(0, 0, width, height), { timeLimit: 1000 })
  } catch {
    return undefined
  }
}
