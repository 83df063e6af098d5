/** How long nothing else is loaded after a tap, in ms: the page that it opens comes first. */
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
// The finger scrolls, so it opens no page, and its user wants to see more.
addEventListener('pointercancel', () => end(), true)

/** Waits until nobody has tapped for half a second; not at all if nobody has. */
export async function untilNoTaps() {
  let last: typeof tapped
  do {
    last = tapped
    await last
  } while (last !== tapped)
}

/** Like `untilNoTaps`, and then waits until the browser is idle. */
export async function untilIdle() {
  await untilNoTaps()
  await new Promise((idle) => requestIdleCallback(idle))
}
