/** Shows pictures over the whole screen, to swipe and to zoom. */
export async function previewImages(images: string[], startPosition = 0) {
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style/index'),
  ])
  showImagePreview({ images, startPosition, closeable: true })
}
