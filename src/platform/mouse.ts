import { topPage } from './pageStack'

/** Lets a mouse move pickers and pull pages down as a finger does. */
export function emulateTouchByMouse() {
  // Only the main button does what a finger does. Others open a menu, and their release is never reported.
  for (const type of ['mousedown', 'mouseup'] as const) {
    addEventListener(type, (event) => event.button && event.stopImmediatePropagation(), true)
  }
  // @ts-expect-error: it has no types
  void import('@vant/touch-emulator')
  // In a wide window, the wheel also scrolls the page from beside the app's column.
  addEventListener('wheel', ({ target, deltaY }) => {
    if (target === document.documentElement) topPage()?.scrollArea?.scrollBy({ top: deltaY })
  })
}
