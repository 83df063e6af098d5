import { computed, reactive } from 'vue'

export interface Modal {
  title?: string
  text: string
  confirm?: string
  /** The words of the cancel button; without them there is none. */
  cancel?: string
}
export interface Toast {
  text: string
  icon?: 'success' | 'error'
  /** Keeps touches from the page while it shows. */
  mask?: boolean
}

/** What is shown above every page. Modals wait for each other; the first one is on the screen. */
export const prompts = reactive({
  modals: [] as (Modal & { id: number; answer: (confirmed: boolean) => void; answered: Promise<boolean> })[],
  toast: undefined as Toast | undefined,
  loading: [] as { text: string; shows: () => boolean; callOff?: () => void }[],
})

let lastId = 0

/**
 * Shows a dialog, after those that are open already. If one of them has the same text, it isn't shown twice: both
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

/** Tells the user something, and waits until the message has been closed. */
export const showMessage = (text: string) => showModal({ title: '友情提示', text })

/** Asks the user for a yes. */
export const showConfirm = (text: string, title = '友情提示') => showModal({ title, text, cancel: '取消' })

/**
 * The text of a question about money, goods or rights, or about one of several things. Its second line names whom or
 * what it is about, and the sum. Line breaks and signs that turn the direction of a text are removed from names, since
 * they could push the sum out of sight or turn its digits around.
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

/** Answers the dialog on the screen. Returns whether there was one. */
export function answerModal(confirmed: boolean) {
  const modal = prompts.modals.shift()
  modal?.answer(confirmed)
  return Boolean(modal)
}

let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Shows a short message for so many ms, in place of a loading indicator. */
export function showToast(toast: Toast | string, duration = 2000) {
  prompts.toast = typeof toast === 'string' ? { text: toast } : toast
  clearTimeout(toastTimer)
  toastTimer = setTimeout(() => {
    prompts.toast = undefined
  }, duration)
}

/**
 * The loading indicator to show: the newest one, since the user may be able to call it off. None covers a dialog, whose
 * answer may be what it waits for.
 */
export const visibleLoading = computed(() =>
  prompts.modals.length ? undefined : prompts.loading.findLast(({ shows }) => shows()),
)

/**
 * Shows the loading indicator, with a text or with none, while something runs and `shows` says so. With `callOff` the
 * user can call it off, also by going back.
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
