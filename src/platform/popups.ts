import { type Component, shallowReactive } from 'vue'
import { topPage } from './pages'

/** A part laid over a page: it gets `show`, and emits `close` with its answer. */
export interface Popup {
  part: Component
  given: object
  show: boolean
  close: (answer?: unknown) => void
}

/**
 * Opens a popup over the page on top and waits for its answer. Nothing is loaded or drawn before; closed, it stays with
 * what was typed until its page goes. While it shows it isn't opened again.
 */
export async function openPopup<A>(load: () => Promise<{ default: Component }>, given: object = {}) {
  const { popups } = topPage()!
  const { default: part } = await load()
  const before = popups.findIndex((one) => one.part === part)
  if (popups[before]?.show) return undefined
  return new Promise<A | undefined>((answered) => {
    const popup: Popup = shallowReactive({
      part,
      given,
      show: true,
      close(answer) {
        popup.show = false
        answered(answer as A)
      },
    })
    popups[before < 0 ? popups.length : before] = popup
  })
}
