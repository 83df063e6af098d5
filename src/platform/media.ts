import { settings } from '@/settings'
import { isPhone, platformName, withoutLeaving } from './device'

/** Lets the user take or choose pictures: none when the user thinks better of it; in a browser they may be too many. */
export const choosePictures = (count = 1) => choose('image', count)

/** Lets the user take or choose one video. */
export const chooseVideo = async () => (await choose('video', 1)).at(0)

const choose = (kind: 'image' | 'video', count: number): Promise<File[]> =>
  withoutLeaving(async () =>
    isPhone ? (await import('./mediaPhone')).chooseOnPhone(kind, count) : chooseInBrowser(`${kind}/*`, count > 1),
  )

function chooseInBrowser(accept: string, multiple: boolean) {
  return new Promise<File[]>((done) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple })
    input.onchange = () => done([...(input.files ?? [])])
    input.oncancel = () => done([])
    input.click()
  })
}

/** A picture's own size in px. */
export async function pictureSize(address: string) {
  const picture = new Image()
  picture.src = address
  await picture.decode()
  return { width: picture.naturalWidth, height: picture.naturalHeight }
}

let preview: { close: () => void } | undefined

/** Says whether there was one. */
export function closePreview() {
  const open = preview !== undefined
  preview?.close()
  return open
}

/** Shows pictures over the whole screen, to swipe and to zoom. */
export async function previewImages(images: string[], startPosition = 0) {
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style/index'),
  ])
  const onClose = () => {
    preview = undefined
  }
  preview = showImagePreview({ images, startPosition, closeable: true, closeOnPopstate: false, onClose })
}

/** Puts a picture into the phone's album; a browser downloads it. Rejects when it can't be fetched or kept. */
export async function savePicture(address: string) {
  const url = new URL(address, settings.siteroot)
  // A site served by https has its pictures there, too, whatever their addresses say.
  if (url.protocol === 'http:' && settings.siteroot.startsWith('https:')) url.protocol = 'https:'
  if (isPhone) return withoutLeaving(() => addToAlbum(url.href))
  const reply = await fetch(url, { signal: AbortSignal.timeout(60_000) })
  if (!reply.ok) throw new Error(`the picture was answered with status ${reply.status}`)
  const href = URL.createObjectURL(await reply.blob())
  Object.assign(document.createElement('a'), { href, download: url.pathname.split('/').pop() }).click()
  setTimeout(() => URL.revokeObjectURL(href), 60_000)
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
