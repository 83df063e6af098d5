/** Browsers never load failed pictures again themselves. */
export function retryPicturesWhenOnline() {
  addEventListener('online', () => {
    for (const picture of document.images) {
      const isLost = picture.currentSrc.startsWith('http') && picture.complete && !picture.naturalWidth
      if (isLost) picture.src += ''
    }
  })
}
