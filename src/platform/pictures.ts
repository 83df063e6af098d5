/** Asks again for pictures that were lost with the line: browsers never do so by themselves. */
export function renewPictures() {
  addEventListener('online', () => {
    for (const picture of document.images) {
      if (picture.currentSrc && picture.complete && !picture.naturalWidth) picture.src += ''
    }
  })
}
