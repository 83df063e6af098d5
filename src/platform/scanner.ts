import { isPhone, withoutLeaving } from './device'
import { openPopup } from './popups'

/**
 * Scans a QR code and gives what it holds: nothing when the user thinks better of it, or once he has been told why it
 * can't be scanned. In a browser a picture of the code does, or its text.
 */
export const scanCode = (): Promise<string | undefined> =>
  isPhone
    ? withoutLeaving(async () => (await import('./scannerPhone')).scanWithCamera())
    : openPopup<string>(() => import('./ScanSheet.vue'))
