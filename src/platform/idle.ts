/** How long nothing is preloaded after a tap, in ms. The page that the tap opens has to load first. */
const undisturbed = 500

let tapped = Promise.resolve()
let end = () => {}
const restart = () => {
  tapped = new Promise((done) => {
    end = done
    setTimeout(done, undisturbed)
  })
}
addEventListener('pointerdown', restart, true)
// The finger scrolls, so it opens no page.
addEventListener('pointercancel', () => end(), true)

/** Waits until half a second after the last tap. Without a tap, it doesn't wait. */
export async function untilNoTaps() {
  let last: typeof tapped
  do {
    last = tapped
    await last
  } while (last !== tapped)
}

export async function untilIdle() {
  await untilNoTaps()
  await new Promise((idle) => requestIdleCallback(idle))
}
