import { topPage } from './pageStack'

/** Lets the mouse drag pickers and pull pages down, as a finger does. */
export function emulateTouchByMouse() {
  // Only the main mouse button acts as a finger. The others open a menu, and browsers don't report their release.
  for (const type of ['mousedown', 'mouseup'] as const) {
    addEventListener(type, (event) => event.button && event.stopImmediatePropagation(), true)
  }
  // @ts-expect-error: the package has no types
  void import('@vant/touch-emulator')
  // In a wide window, the mouse wheel also scrolls the page when the pointer is beside the app's column.
  addEventListener('wheel', ({ target, deltaY }) => {
    if (target === document.documentElement) topPage()?.scrollArea?.scrollBy({ top: deltaY })
  })
}
