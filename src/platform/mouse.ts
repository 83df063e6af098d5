import { topPage } from './pageStack'

/** For whoever has a mouse: it moves pickers and pulls pages down as a finger does. */
export function heedMouse() {
  // Only its main button does what a finger does: another one opens a menu, and is never heard to be let go.
  for (const type of ['mousedown', 'mouseup'] as const) {
    addEventListener(type, (event) => event.button && event.stopImmediatePropagation(), true)
  }
  // @ts-expect-error: it has no types
  void import('@vant/touch-emulator')
  // It scrolls the page also from beside the column that the app is in.
  addEventListener('wheel', ({ target, deltaY }) => {
    if (target === document.documentElement) topPage()?.scrollArea?.scrollBy({ top: deltaY })
  })
}
