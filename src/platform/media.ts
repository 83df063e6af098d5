import { nextTick, watch } from 'vue'
import { settings } from '@/settings'
import { isPhone, platformName, withoutLeaving } from './device'
import { openPages, topPage } from './pageStack'

/** Lets the user take or choose pictures: none when the user thinks better of it; in a browser they may be too many. */
export const choosePictures = (count = 1) => choose('image', count)

/** Lets the user take or choose one video, or none. */
export const chooseVideo = () => choose('video', 1)

const choose = (kind: 'image' | 'video', count: number): Promise<File[]> =>
  withoutLeaving(async () =>
    isPhone ? (await import('./mediaPhone')).chooseOnPhone(kind, count) : chooseInBrowser(`${kind}/*`, count > 1),
  )

function chooseInBrowser(accept: string, multiple: boolean) {
  return new Promise<File[]>((done) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple })
    input.onchange = () => done([...(input.files ?? [])])
    input.addEventListener('cancel', () => done([]))
    input.click()
    // Engines before this don't tell that it was closed. The next touch of the page does.
    if (!CSS.supports('selector(:user-valid)')) addEventListener('pointerdown', () => done([]), { once: true })
  })
}

/** Rejects what is no picture. */
export async function loadPicture(address: string) {
  const picture = new Image()
  picture.src = address
  await picture.decode()
  return picture
}

/** Rejects what is no picture. */
export async function pictureIn(file: Blob) {
  const address = URL.createObjectURL(file)
  return loadPicture(address).finally(() => URL.revokeObjectURL(address))
}

/** How long, in px, a picture is that fills the best of screens. */
const longest = 1920

/** What every browser shows, whoever looks at it. */
export const shownEverywhere = ['image/png', 'image/jpeg', 'image/gif', 'image/webp']

/**
 * A picture as it is sent to others: upright, no larger than they can see, and in a format that all of them can show. One
 * that is so already stays as it is. Rejects what is no picture.
 */
export async function toSend(file: Blob): Promise<Blob> {
  const picture = await pictureIn(file)
  const [short, long] = [picture.naturalWidth, picture.naturalHeight].sort((one, other) => one - other)
  // What stands on a long screenshot can still be read.
  const scale = Math.min(longest / Math.min(long, 3 * short), 1)
  const shown = shownEverywhere.includes(file.type)
  // Drawn anew, it would no longer move.
  if (file.type === 'image/gif' || (shown && scale === 1)) return file
  const canvas = draw(picture, scale)
  const drawn = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/jpeg', 0.88))
  return drawn && (!shown || drawn.size < file.size) ? drawn : file
}

export function draw(picture: HTMLImageElement, scale: number) {
  const [width, height] = [picture.naturalWidth, picture.naturalHeight].map((side) => Math.round(side * scale))
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = Object.assign(canvas.getContext('2d')!, { fillStyle: '#fff', imageSmoothingQuality: 'high' })
  pen.fillRect(0, 0, width, height)
  pen.drawImage(picture, 0, 0, width, height)
  return canvas
}

/** There is only one at a time. */
let preview: { close: () => void } | undefined
const closePreview = () => preview?.close()

/** Shows pictures over the whole screen, to swipe and to zoom. */
export async function previewImages(images: string[], startPosition = 0) {
  const page = topPage()!
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style/index'),
    import('./preview.css'),
  ])
  // Whoever has left while its code came looks at something else.
  if (page !== topPage()) return
  preview = showImagePreview({
    images,
    startPosition,
    closeable: true,
    onClose: () => page.closers.delete(closePreview),
  })
  page.closers.add(closePreview)
  // They go with their page, also when another tab signs its member out.
  watch(openPages, closePreview, { once: true })
  await nextTick()
  document.querySelector('.van-image-preview__close-icon')!.ariaLabel = '关闭图片'
}

/** Where a picture can be fetched: a site served by https has its pictures there, too, whatever their addresses say. */
function sourceOf(address: string) {
  const url = new URL(address, settings.siteroot)
  if (url.protocol === 'http:' && settings.siteroot.startsWith('https:')) url.protocol = 'https:'
  return url
}

/** Rejects when no picture has come within so many ms. */
async function fetchPicture(url: URL, patience: number) {
  const call = new AbortController()
  setTimeout(() => call.abort(), patience)
  const reply = await fetch(url.href, { signal: call.signal })
  if (!reply.ok) throw new Error(`the picture was answered with status ${reply.status}`)
  return reply.blob()
}

/** A picture so small that it stays under 64 kB also when a phone packs it anew: a JPEG, as an address. */
export async function thumbnail(address: string) {
  const picture = await pictureIn(await fetchPicture(sourceOf(address), 5000))
  const scale = 160 / Math.max(picture.naturalWidth, picture.naturalHeight)
  return draw(picture, Math.min(scale, 1)).toDataURL('image/jpeg', 0.9)
}

/** Puts a picture into the phone's album; a browser downloads it. Rejects when it can't be fetched or kept. */
export async function savePicture(address: string) {
  const url = sourceOf(address)
  if (isPhone) return withoutLeaving(() => addToAlbum(url.href))
  const href = URL.createObjectURL(await fetchPicture(url, 60_000))
  setTimeout(() => URL.revokeObjectURL(href), 60_000)
  Object.assign(document.createElement('a'), { href, download: url.pathname.split('/').pop()! }).click()
}

async function addToAlbum(path: string) {
  const { Media } = await import('@capacitor-community/media')
  if (platformName === 'ios') return void (await Media.savePhoto({ path }))
  const name = 'Quelmio'
  const albums = await Media.getAlbumsPath()
  // Rejects when the album exists, and a missing one is told by the next line.
  await Media.createAlbum({ name }).catch(() => {})
  await Media.savePhoto({ path, albumIdentifier: `${albums.path}/${name}` })
}
