import { computed, reactive } from 'vue'

export interface Modal {
  title?: string
  text: string
  confirm?: string
  /** The text of the cancel button. Without it, there is no cancel button. */
  cancel?: string
}
export interface Toast {
  text: string
  icon?: 'success' | 'error'
  /** Blocks touches on the page while the toast is visible. */
  mask?: boolean
}

/** Dialogs, toasts and loading indicators over all pages. Only the first modal is visible, the others wait. */
export const prompts = reactive({
  modals: [] as (Modal & { id: number; answer: (confirmed: boolean) => void; answered: Promise<boolean> })[],
  toast: undefined as Toast | undefined,
  loading: [] as { text: string; shows: () => boolean; callOff?: () => void }[],
})

let lastId = 0

/**
 * Shows a dialog after those that are already open. If one of them has the same text, no second dialog opens, and both
 * callers get the same answer.
 */
export function showModal(modal: Modal): Promise<boolean> {
  const told = prompts.modals.find((one) => one.text === modal.text)
  if (told) return told.answered
  let answer!: (confirmed: boolean) => void
  const answered = new Promise<boolean>((done) => {
    answer = done
  })
  prompts.modals.push({ ...modal, id: ++lastId, answer, answered })
  return answered
}

/** Shows a message and waits until the user has closed it. */
export const showAlert = (text: string) => showModal({ title: '友情提示', text })

export const showConfirm = (text: string, title = '友情提示') => showModal({ title, text, cancel: '取消' })

/**
 * Returns the text of a question about money, goods or rights. The second line names the person or thing, and the
 * amount. Line breaks, and characters that change the text direction, are removed from names, because they could hide
 * the amount or reverse its digits.
 */
export function confirmText(question: string, what?: string | (string | undefined)[], sum?: number | string) {
  const name = [what]
    .flat()
    .filter(Boolean)
    .join(' ')
    .replace(/[\s\p{Bidi_Control}]+/gu, ' ')
  const short = name.length > 40 ? `${name.slice(0, 40)}…` : name
  return [question, [short, sum && `共¥${sum}`].filter(Boolean).join('，')].filter(Boolean).join('\n')
}

/** Answers the visible dialog. Returns whether there was one. */
export function answerModal(confirmed: boolean) {
  const modal = prompts.modals.shift()
  modal?.answer(confirmed)
  return Boolean(modal)
}

let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Shows a toast for `duration` ms. Loading indicators are hidden meanwhile. */
export function showToast(toast: Toast | string, duration = 2000) {
  prompts.toast = typeof toast === 'string' ? { text: toast } : toast
  clearTimeout(toastTimer)
  toastTimer = setTimeout(() => {
    prompts.toast = undefined
  }, duration)
}

/**
 * The newest loading indicator, which hides the older ones. While a dialog is open, all are hidden: the request may be
 * waiting for the user's answer.
 */
export const visibleLoading = computed(() =>
  prompts.modals.length ? undefined : prompts.loading.findLast(({ shows }) => shows()),
)

/**
 * Shows a loading indicator while `run` is active and `shows` returns true. With `callOff`, the user can cancel, also
 * by going back.
 */
export async function withLoading<T>(
  text: string,
  run: () => Promise<T>,
  shows = () => true,
  callOff?: () => void,
): Promise<T> {
  const one = { text, shows, callOff }
  prompts.loading.push(one)
  try {
    return await run()
  } finally {
    prompts.loading.splice(prompts.loading.indexOf(one), 1)
  }
}
