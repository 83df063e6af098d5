import { isPhone, withoutLeaving } from './device'
import { choosePictures } from './media'
import { showToast } from './prompts'

/**
 * Scans a QR code and gives what it holds: nothing when the user thinks better of it, or once they have been told why it can't
 * be scanned. In a browser they take or choose a picture of the code.
 */
export const scanCode = () =>
  isPhone ? withoutLeaving(async () => (await import('./scannerPhone')).scanWithCamera()) : scanPicture()

async function scanPicture() {
  const [picture] = await choosePictures()
  if (!picture) return undefined
  const { codeIn } = await import('./codePicture')
  const code = await codeIn(picture)
  if (!code) showToast('这张图片里没有找到二维码')
  return code
}
