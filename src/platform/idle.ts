/** How long a page that a tap opens has for itself, in ms. */
const undisturbed = 500

let tapped = Promise.resolve()
addEventListener(
  'pointerdown',
  () => {
    tapped = new Promise((done) => {
      setTimeout(done, undisturbed)
      // A finger that scrolls opens nothing: whoever scrolls wants to see more.
      addEventListener('pointercancel', () => done(), { once: true })
    })
  },
  true,
)

/** Ends at once, but after a tap only once what it opens has had its time. */
export async function untilUntouched() {
  let last: typeof tapped
  do {
    last = tapped
    await last
  } while (last !== tapped)
}

/** The same, and waits until the browser has nothing else to do. */
export async function untilIdle() {
  await untilUntouched()
  await new Promise((idle) => requestIdleCallback(idle))
}
