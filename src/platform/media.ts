import { isPhone, withoutLeaving } from './device'

/** Lets the user take or choose pictures; none when the user thinks better of it. */
export const choosePictures = (count = 1) => choose('image', count)

/** Lets the user take or choose one video. */
export const chooseVideo = async () => (await choose('video', 1)).at(0)

function choose(kind: 'image' | 'video', count: number): Promise<File[]> {
  return withoutLeaving(async () => {
    const files = isPhone
      ? await (await import('./mediaPhone')).chooseOnPhone(kind, count)
      : await chooseInBrowser(`${kind}/*`, count > 1)
    return files.slice(0, count)
  })
}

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

/** Shows pictures over the whole screen, to swipe and to zoom. */
export async function previewImages(images: string[], startPosition = 0) {
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style/index'),
  ])
  showImagePreview({ images, startPosition, closeable: true })
}
