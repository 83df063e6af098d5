import { nextTick, watch } from 'vue'
import { settings } from '@/settings'
import { isNativeApp, platformName, stayInForeground } from './device'
import { openPages, topPage } from './pageStack'

/**
 * Lets the user take or choose pictures. Returns an empty list if the user cancels. In a browser, the user can choose
 * more than `count`.
 */
export const choosePictures = (count = 1) => choose('image', count)

/** Lets the user take or choose one video. Returns an empty list if the user cancels. */
export const chooseVideo = () => choose('video', 1)

const choose = (kind: 'image' | 'video', count: number): Promise<File[]> =>
  stayInForeground(async () =>
    isNativeApp ? (await import('./mediaPhone')).chooseOnPhone(kind, count) : chooseInBrowser(`${kind}/*`, count > 1),
  )

function chooseInBrowser(accept: string, multiple: boolean) {
  return new Promise<File[]>((done) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple })
    input.onchange = () => done([...(input.files ?? [])])
    input.addEventListener('cancel', () => done([]))
    input.click()
    // Browsers without this selector don't report that the chooser was closed. But the next touch on the page shows it.
    if (!CSS.supports('selector(:user-valid)')) addEventListener('pointerdown', () => done([]), { once: true })
  })
}

/** Rejects if the address doesn't lead to a picture. */
export async function loadPicture(address: string) {
  const picture = new Image()
  picture.src = address
  await picture.decode()
  return picture
}

/** Rejects if the file isn't a picture. */
export async function decodePicture(file: Blob) {
  const address = URL.createObjectURL(file)
  return loadPicture(address).finally(() => URL.revokeObjectURL(address))
}

/** The maximum of the longer side, in px. It is enough for the best screens. */
const longest = 1920

/** The picture formats that every browser shows. */
export const webPictureTypes = ['image/png', 'image/jpeg', 'image/gif', 'image/webp']

/**
 * Turns a picture upright, scales it down, and converts it to a format that every browser shows. Returns the same file
 * if nothing has to change. Rejects if the file isn't a picture.
 */
export async function prepareForUpload(file: Blob): Promise<Blob> {
  const picture = await decodePicture(file)
  const [short, long] = [picture.naturalWidth, picture.naturalHeight].sort((one, other) => one - other)
  // A long screenshot stays larger, so that its text is readable.
  const scale = Math.min(longest / Math.min(long, 3 * short), 1)
  const shown = webPictureTypes.includes(file.type)
  // Redrawing a GIF would remove its animation.
  if (file.type === 'image/gif' || (shown && scale === 1)) return file
  const canvas = drawScaled(picture, scale)
  const drawn = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/jpeg', 0.88))
  return drawn && (!shown || drawn.size < file.size) ? drawn : file
}

export function drawScaled(picture: HTMLImageElement, scale: number) {
  const [width, height] = [picture.naturalWidth, picture.naturalHeight].map((side) => Math.round(side * scale))
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = Object.assign(canvas.getContext('2d')!, { fillStyle: '#fff', imageSmoothingQuality: 'high' })
  pen.fillRect(0, 0, width, height)
  pen.drawImage(picture, 0, 0, width, height)
  return canvas
}

let preview: { close: () => void } | undefined
const closePreview = () => preview?.close()

export async function previewImages(images: string[], startPosition = 0) {
  const page = topPage()!
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style/index'),
    import('./preview.css'),
  ])
  // The user may have left the page while the preview's code was loading.
  if (page !== topPage()) return
  preview = showImagePreview({
    images,
    startPosition,
    closeable: true,
    onClose: () => page.closers.delete(closePreview),
  })
  page.closers.add(closePreview)
  // Close the preview together with its page, also after a sign-out in another browser tab.
  watch(openPages, closePreview, { once: true })
  await nextTick()
  document.querySelector('.van-image-preview__close-icon')!.ariaLabel = '关闭图片'
}

/**
 * Returns the address from which a picture can be loaded. If the server uses https, its pictures do, too, even if their
 * addresses begin with "http:".
 */
function sourceOf(address: string) {
  const url = new URL(address, settings.siteroot)
  if (url.protocol === 'http:' && settings.siteroot.startsWith('https:')) url.protocol = 'https:'
  return url
}

/** Rejects if the picture doesn't arrive within `timeout` ms. */
async function fetchPicture(url: URL, timeout: number) {
  const controller = new AbortController()
  setTimeout(() => controller.abort(), timeout)
  const reply = await fetch(url.href, { signal: controller.signal })
  if (!reply.ok) throw new Error(`the picture was answered with status ${reply.status}`)
  return reply.blob()
}

/** Returns a picture as a JPEG data URL. It stays below 64 kB, even if the phone encodes it again. */
export async function createThumbnail(address: string) {
  const picture = await decodePicture(await fetchPicture(sourceOf(address), 5000))
  const scale = 160 / Math.max(picture.naturalWidth, picture.naturalHeight)
  return drawScaled(picture, Math.min(scale, 1)).toDataURL('image/jpeg', 0.9)
}

/**
 * Saves a picture to the phone's album, or downloads it in a browser. Rejects if the picture can't be loaded or saved.
 */
export async function savePicture(address: string) {
  const url = sourceOf(address)
  if (isNativeApp) return stayInForeground(() => addToAlbum(url.href))
  const href = URL.createObjectURL(await fetchPicture(url, 60_000))
  setTimeout(() => URL.revokeObjectURL(href), 60_000)
  Object.assign(document.createElement('a'), { href, download: url.pathname.split('/').pop()! }).click()
}

async function addToAlbum(path: string) {
  const { Media } = await import('@capacitor-community/media')
  if (platformName === 'ios') return void (await Media.savePhoto({ path }))
  const name = 'Quelmio'
  const albums = await Media.getAlbumsPath()
  // Ignore this error: it also occurs if the album already exists. If the album is really missing, the next line fails.
  await Media.createAlbum({ name }).catch(() => {})
  await Media.savePhoto({ path, albumIdentifier: `${albums.path}/${name}` })
}
