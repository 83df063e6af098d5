/** How long nothing else is loaded after a tap, in ms: the page that it opens comes first. */
const undisturbed = 500

let tapped = Promise.resolve()
addEventListener(
  'pointerdown',
  () => {
    tapped = new Promise((done) => {
      setTimeout(done, undisturbed)
      // The finger scrolls, so it opens no page, and its user wants to see more.
      addEventListener('pointercancel', () => done(), { once: true })
    })
  },
  true,
)

/** Waits until nobody has tapped for half a second; not at all if nobody has. */
export async function untilUntouched() {
  let last: typeof tapped
  do {
    last = tapped
    await last
  } while (last !== tapped)
}

/** Like `untilUntouched`, and then waits until the browser is idle. */
export async function untilIdle() {
  await untilUntouched()
  await new Promise((idle) => requestIdleCallback(idle))
}
