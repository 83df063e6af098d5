import { closeOverlay, topPage } from './pages'

/** Whether a mouse is beside the column that the app is in. */
const isBeside = ({ target }: Event) => target === document.documentElement

/** What runs on beside the screen and has no bar to scroll by, such as a row of tabs. */
function rowAround(target: EventTarget | null) {
  let one = target as Element | null
  while (
    one &&
    (one.scrollWidth <= one.clientWidth || getComputedStyle(one).getPropertyValue('scrollbar-width') !== 'none')
  ) {
    one = one.parentElement
  }
  return one
}

/** For whoever has a mouse: it drags what a finger drags, and all of the window belongs to the app. */
export function heedMouse() {
  // Only its main button does what a finger does.
  for (const type of ['mousedown', 'mouseup'] as const) {
    addEventListener(type, (event) => event.button && event.stopImmediatePropagation(), true)
  }
  // @ts-expect-error: it has no types
  void import('@vant/touch-emulator')
  let row: Element | null = null
  let dragged = 0
  addEventListener('mousedown', ({ target }) => {
    row = rowAround(target)
    dragged = 0
  })
  addEventListener('mousemove', ({ buttons, movementX }) => {
    if (!row || !buttons) return
    // Its own way is a slow one.
    row.scrollBy({ left: -movementX, behavior: 'instant' as ScrollBehavior })
    dragged += Math.abs(movementX)
  })
  addEventListener('dragstart', (event) => row && event.preventDefault())
  // It clicks after a drag, too.
  const click = (event: Event) => {
    if (dragged > 5) event.stopImmediatePropagation()
    dragged = 0
  }
  addEventListener('click', click, true)
  // Keys go on working where they did.
  addEventListener('mousedown', (event) => isBeside(event) && event.preventDefault())
  addEventListener('click', (event) => isBeside(event) && closeOverlay(topPage()!))
  addEventListener('wheel', (event) => {
    const lists = document.querySelectorAll('#app > .page:not(.covered) :is(.page-body, .content)')
    const list = [...lists].findLast((one) => !one.closest('[inert]'))
    if (isBeside(event)) list?.scrollBy({ top: event.deltaY * (event.deltaMode ? 20 : 1) })
  })
}
