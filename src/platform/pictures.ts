/** Loads pictures again that failed without a connection. Browsers never do that themselves. */
export function retryPicturesWhenOnline() {
  addEventListener('online', () => {
    for (const picture of document.images) {
      const isLost = picture.currentSrc.startsWith('http') && picture.complete && !picture.naturalWidth
      if (isLost) picture.src += ''
    }
  })
}
