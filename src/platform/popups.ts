import { type Component, shallowReactive } from 'vue'
import { topPage } from './pages'
import { showToast } from './prompts'

/** A part laid over a page: it gets `show`, and emits `close` with its answer. */
export interface Popup {
  part: Component
  given: object
  show: boolean
  answer: Promise<unknown>
  close: (answer?: unknown) => void
}

/**
 * Opens a popup over the page on top and waits for its answer. Nothing is loaded or drawn before; closed, it stays with
 * what was typed until its page goes. Whoever asks for it while it shows gets the same answer. There is none either where its
 * code doesn't come: the user is told.
 */
export async function openPopup<A>(load: () => Promise<{ default: Component }>, given: object = {}) {
  const { popups } = topPage()!
  const part = (await load().catch(() => undefined))?.default
  if (!part) return void showToast('网络请求出错，请重试')
  const before = popups.findIndex((one) => one.part === part)
  if (popups[before]?.show) return popups[before].answer as Promise<A | undefined>
  let answered: (answer: unknown) => void
  const popup: Popup = shallowReactive({
    part,
    given,
    show: true,
    answer: new Promise((done) => {
      answered = done
    }),
    close(answer) {
      popup.show = false
      answered(answer)
    },
  })
  popups[before < 0 ? popups.length : before] = popup
  return popup.answer as Promise<A | undefined>
}
