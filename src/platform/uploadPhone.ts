import { registerPlugin } from '@capacitor/core'

/** The package's own code brings uploads for browsers along; phones need no more than this. */
const plugin = registerPlugin<{
  uploadFile(options: object): Promise<{ responseCode: number | string; response?: string }>
  addListener(event: 'progress', handler: () => void): Promise<{ remove: () => Promise<void> }>
}>('FileTransfer')

/** Sends a file from where it lies, and tells whenever a part of it has gone. */
export async function uploadFromPhone(url: string, path: string, mimeType: string, moved: () => void) {
  const progress = await plugin.addListener('progress', moved)
  // How long the server may be silent: iPhones read the first, Android phones the second.
  const patience = { connectTimeout: 300_000, readTimeout: 300_000 }
  try {
    const { responseCode, response = '' } = await plugin.uploadFile({
      url,
      path,
      mimeType,
      progress: true,
      ...patience,
    })
    return { status: Number(responseCode), text: response }
  } finally {
    void progress.remove()
  }
}
