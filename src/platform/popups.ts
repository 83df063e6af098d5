import { type Component, shallowReactive } from 'vue'
import { topPage } from './pageStack'
import { showToast, withLoading } from './prompts'
import { reloadIfOutdated } from './update'

/** A component over a page. It gets `show`, and emits `close` with the user's answer. */
export interface Popup {
  key: number
  part: Component
  given: Record<string, unknown>
  show: boolean
  answer: Promise<unknown>
  close: (answer?: unknown) => void
}

let lastKey = 0

/**
 * Opens a popup over the top page and waits for the user's answer. The popup's code is loaded only now. If that fails,
 * the user is told, and the result is undefined.
 * A closed popup keeps typed text until its page closes, or until it opens with other values in `given`. If the popup
 * is already open, both callers get the same answer.
 */
export async function openPopup<A>(load: () => Promise<{ default: Component }>, given: Record<string, unknown> = {}) {
  const { popups } = topPage()!
  const part = (await load().catch(() => undefined))?.default
  if (!part) return void ((await reloadIfOutdated()) || showToast('网络请求出错，请重试'))
  const before = popups.findIndex((one) => one.part === part)
  const last = popups[before]
  const isSame = last && Object.entries(given).every(([name, value]) => last.given[name] === value)
  if (isSame && last.show) return last.answer as Promise<A | undefined>
  last?.close()
  let answered: (answer: unknown) => void
  const popup: Popup = shallowReactive({
    key: isSame ? last.key : ++lastKey,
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

/** Covers the top page until a promise resolves or the user cancels. Returns false if the user has cancelled. */
export async function waitUnlessCancelled(waitsFor: Promise<unknown>) {
  const page = topPage()!
  let callOff!: () => void
  const calledOff = new Promise<false>((done) => {
    callOff = () => done(false)
  })
  return withLoading(
    '',
    () => Promise.race([waitsFor.then(() => true), calledOff]),
    () => page === topPage(),
    callOff,
  )
}
