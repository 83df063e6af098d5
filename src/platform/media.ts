import { withoutLeaving } from './device'

/** Lets the user take or choose pictures; none when the user thinks better of it. */
export const choosePictures = async (count = 1) => (await choose('image/*', count > 1)).slice(0, count)

/** Lets the user take or choose one video. */
export const chooseVideo = async () => (await choose('video/*', false)).at(0)

function choose(accept: string, multiple: boolean) {
  return withoutLeaving(
    () =>
      new Promise<File[]>((done) => {
        const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple })
        input.onchange = () => done([...(input.files ?? [])])
        input.oncancel = () => done([])
        input.click()
      }),
  )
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
