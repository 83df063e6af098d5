import { type Action, Refusal } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { perCity } from '../city/records.ts'

/** Uploaded files by address, oldest first. */
export const uploads = perCity(() => new Map<string, File>())

/** Limits for all uploaded files together. */
const room = { files: 1000, bytes: 400 * 2 ** 20 }

const base64 = (text: string) => btoa(String.fromCharCode(...new TextEncoder().encode(text)))

/**
 * Stores a picture, a video or a recording until newer files need the space. The address doesn't reveal the sender.
 * With `is_base`, the response holds the address in Base64.
 */
export const uploadFiles: Action = ({ city, fields, file }) => {
  const type = file?.type.split(';')[0].trim() ?? ''
  // Refuse XML, such as SVG: it could run scripts on the app's own origin.
  if (!file || !/^(image|video|audio)\/[\w.-]+$/.test(type)) throw new Refusal('请选择图片、视频或录音')
  if (file.size > 50 * 2 ** 20) throw new Refusal('文件不能超过 50 MB')
  const ending = type.replace(/^.*\//, '').replace(/\W.*/, '')
  const address = `/pictures/uploads/${crypto.randomUUID()}.${ending}`
  const kept = uploads(city).set(address, new File([file], file.name, { type }))
  let taken = [...kept.values()].reduce((sum, { size }) => sum + size, 0)
  for (const [oldest, { size }] of kept) {
    if (kept.size <= room.files && taken <= room.bytes) break
    kept.delete(oldest)
    taken -= size
  }
  const shown = fields.is_base === '1' ? base64(address) : address
  return { img: shown, image: shown }
}

export function serveUpload(city: City, request: Request) {
  const file = uploads(city).get(new URL(request.url).pathname)
  return file && new Response(file, { headers: { 'content-type': file.type, 'x-content-type-options': 'nosniff' } })
}
