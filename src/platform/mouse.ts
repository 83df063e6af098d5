import { topPage } from './pageStack'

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

/** For whoever has a mouse: it drags what a finger drags. */
export function heedMouse() {
  // Only its main button does what a finger does: another one opens a menu, and is never heard to be let go.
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
  // It scrolls the page also from beside the column that the app is in.
  addEventListener('wheel', ({ target, deltaY }) => {
    if (target === document.documentElement) topPage()?.scrollArea?.scrollBy({ top: deltaY })
  })
}
