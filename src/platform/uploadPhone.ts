import { registerPlugin } from '@capacitor/core'

/** Registers the plugin without importing its package, which also contains uploads for browsers. */
const plugin = registerPlugin<{
  uploadFile(options: object): Promise<{ responseCode: number | string; response?: string }>
}>('FileTransfer')

/** Uploads a file straight from the phone's storage. */
export async function uploadFromPhone(url: string, path: string, mimeType: string) {
  // How long the server may take to respond, in ms. iPhones use the first value, Android phones the second.
  const timeouts = { connectTimeout: 300_000, readTimeout: 300_000 }
  const { responseCode, response = '' } = await plugin.uploadFile({ url, path, mimeType, ...timeouts })
  return { status: Number(responseCode), text: response }
}
