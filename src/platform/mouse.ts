import { closeOverlay } from './overlays'
import { topPage } from './pages'

/** Whether a mouse is beside the column that the app is in. */
const isBeside = ({ target }: Event) => target === document.documentElement

/** For whoever has a mouse: it drags what a finger drags, and all of the window belongs to the app. */
export function heedMouse() {
  // Only its main button does what a finger does.
  for (const type of ['mousedown', 'mouseup'] as const) {
    addEventListener(type, (event) => event.button && event.stopImmediatePropagation(), true)
  }
  // @ts-expect-error: it has no types
  void import('@vant/touch-emulator')
  // Keys go on working where they did.
  addEventListener('mousedown', (event) => isBeside(event) && event.preventDefault())
  addEventListener('click', (event) => isBeside(event) && closeOverlay(topPage()!))
  addEventListener('wheel', (event) => {
    const lists = document.querySelectorAll('#app > .page:not(.covered) :is(.page-body, .content)')
    const list = [...lists].findLast((one) => !one.closest('[inert]'))
    if (isBeside(event)) list?.scrollBy({ top: event.deltaY * (event.deltaMode ? 20 : 1) })
  })
}
