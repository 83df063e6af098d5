import { isNativeApp, stayInForeground } from './device'
import { choosePictures } from './media'
import { showToast } from './prompts'

/**
 * Scans a QR code and returns its content. In a browser, the user takes or chooses a picture of the code. Returns
 * undefined if the user cancels or the scan fails. A failed scan shows a message.
 */
export const scanCode = () =>
  isNativeApp ? stayInForeground(async () => (await import('./scannerPhone')).scanWithCamera()) : scanPicture()

async function scanPicture() {
  const [picture] = await choosePictures()
  if (!picture) return undefined
  const { decodeQrCode } = await import('./codePicture')
  const code = await decodeQrCode(picture)
  if (!code) showToast('这张图片里没有找到二维码')
  return code
}
