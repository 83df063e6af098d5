/*
 * Scans a QR code with the phone's camera through a native plugin. Success gives the text, and a
 * rejected scan gives undefined, so callers need no error handling for it.
 */
import { registerPlugin } from '@capacitor/core'
import { log } from './log'
import { showAlert } from './prompts'

/** Registers the plugin without importing its package, which also contains a large scanner for browsers. */
const scanner = registerPlugin<{ scanBarcode(options: object): Promise<{ ScanResult: string }> }>(
  'CapacitorBarcodeScanner',
)
const [qrCodes, backCamera, anyWayUp] = [0, 1, 3]
const cancelled = 'OS-PLUG-BARC-0006'

export async function scanWithCamera(): Promise<string | undefined> {
  try {
    const { ScanResult } = await scanner.scanBarcode({
      hint: qrCodes,
      cameraDirection: backCamera,
      scanOrientation: anyWayUp,
      scanInstructions: '将二维码放入框内',
      scanButton: false,
      scanText: ' ',
    })
    return ScanResult
  } catch (error) {
    const { code } = error as { code?: string }
    // The plugin reports cancelling as an error too, but the user needs no message about it.
    if (code === cancelled) return undefined
    log('no code scanned', code ?? '')
    // Not awaited: the caller gets its result while the dialog is still open.
    void showAlert('无法扫码，请在手机的设置中允许使用相机')
    return undefined
  }
}
