/** Loads pictures again that failed while there was no connection: browsers never do so by themselves. */
export function retryFailedPictures() {
  addEventListener('online', () => {
    for (const picture of document.images) {
      const isLost = picture.currentSrc.startsWith('http') && picture.complete && !picture.naturalWidth
      if (isLost) picture.src += ''
    }
  })
}
