import { getCurrentScope, inject, reactive, ref, watch } from 'vue'
import { type Fields, waitBeforeRetry } from '@/platform/http'
import { pageKey } from '@/platform/pageStack'
import { readStorage } from '@/platform/storage'
import { useOpenPage } from '@/platform/useOpenPage'
import { dateInDays } from './clock'
import { createFormMerger } from './mergeForm'
import type { Outcome } from './requests'
import { type CheckedAction, createCheckedAction } from './staleCheck'
import { type PostOptions, successesAfterClose, usePage } from './usePage'

interface LoadOptions {
  /** Ask again whenever the user comes back to the page. */
  reloadOnReturn?: boolean
  /** Nobody waits for the answer: a failure shows no message. */
  quiet?: boolean
}

export interface Loaded<T extends object> {
  data: Partial<T>
  done: boolean
  failed: boolean
  /** Why it has failed, where the server has said so. */
  refused?: string
  /** A request is under way. */
  loading?: boolean
  refresh: () => Promise<void>
  /**
   * Locks, as `once` does, a button that sends something based on this data. `build` returns the request, or tells the
   * user what is missing and returns nothing. Then the page asks the server again. If that has changed the request, the
   * user is told, and nothing is sent; else `send` gets it, and may still ask the user something before it posts it.
   */
  checkedAction: CheckedAction
}

/** How a load asks the server: for a success as by `page.refresh`, or for any outcome as by `page.outcome`. */
export type Ask = ReturnType<typeof usePage>['fetchData']
type Load<T> = (ask: Ask, askAll: ReturnType<typeof usePage>['outcome']) => Promise<T | undefined>

/** Waits until a load or a list has the answer to its newest request, however long that takes. */
export async function untilLoaded(shown: { loading?: boolean }) {
  while (shown.loading) await new Promise((changed) => watch(() => shown.loading, changed, { once: true }))
}

/** Why something can't be shown, where that is known. */
export const failureReason = ({ forMembers, refused }: Outcome<unknown>) =>
  forMembers ? signInToView : refused?.message
export const signInToView = '登录后查看'

/**
 * Loads what a page shows: at once, and again by `refresh`. `load` may take several steps, with the functions that it is
 * given: it returns their data together, or nothing when one has failed. Only the newest request counts. `done` turns
 * true after the first attempt, also a failed one; `failed` tells of the last one.
 */
export function useLoad<T extends object>(
  load: Load<T>,
  options: LoadOptions = {},
  form?: ReturnType<typeof createFormMerger<Partial<T>>>,
) {
  const page = usePage()
  const self = inject(pageKey)!
  const reply = reactive({ data: {}, done: false, failed: false, refresh: () => page.soon(ask()) }) as Loaded<T>
  let newest = 0
  /** The last request got no answer. */
  const lost = ref(false)

  /** The newest request. A stale one ends together with it. */
  let last: Promise<void>
  const ask = (quiet?: boolean) => (last = askNow(quiet))
  async function askNow(quiet = options.quiet ?? !self.userWaits) {
    const question = ++newest
    reply.loading = true
    // The user waits for all steps together, as for one request.
    if (!quiet) self.userWaits = false
    let [refused, isLost]: [string | undefined, boolean] = [undefined, false]
    const askAll = async <R>(action: string, fields?: Fields, more?: PostOptions) => {
      const outcome = await page.outcome<R>(action, fields, { ...more, asks: true, quiet })
      refused ??= failureReason(outcome)
      isLost ||= Boolean(outcome.lost)
      return outcome
    }
    const data = await load(async <R>(...asked: Parameters<Ask>) => (await askAll<R>(...asked)).done, askAll)
    if (question !== newest) return last
    if (data) reply.data = form ? form.merge(reply.data, data) : data
    Object.assign(reply, { done: true, failed: !data, refused, loading: false })
    lost.value = !data && isLost
  }
  reply.checkedAction = createCheckedAction(ask, () => reply.failed, form)
  void ask()

  reloadOnReturn(ask, options.reloadOnReturn || Boolean(form))
  retryWhileOpen(() => lost.value, ask)
  return reply
}

/**
 * Like `useLoad`, for a form that edits what exists already: its fields stand in `data`. When the page asks again, what
 * the user has typed stays, and all other fields show the changes of others.
 */
export const useForm = <T extends object>(load: Load<T>, options?: LoadOptions) =>
  useLoad(load, options, createFormMerger<Partial<T>>())

/** Like `useLoad`, for the reply to a single action. */
export function useRequest<T extends object>(
  action: string,
  fields: () => Fields = () => ({}),
  options?: LoadOptions & Pick<PostOptions, 'leads'>,
) {
  return useLoad(async (ask) => {
    const reply = await ask<T>(action, fields(), { leads: options?.leads })
    return reply && (reply.data || ({} as T))
  }, options)
}

/**
 * Asks the server again when the user comes back to the page. With `eachTime` that happens every time.
 * Otherwise it happens only on another day or after a new sign-in, and never on a page with a form, so that nothing
 * typed there is lost.
 */
export function reloadOnReturn(ask: () => unknown, eachTime = false) {
  const page = useOpenPage()
  const now = () => dateInDays() + readStorage('tavrel_user_token')
  let asked = now()
  page.onReturn(() => {
    const isOld = asked !== now()
    asked = now()
    if (eachTime || (isOld && !page.hasForm)) return ask()
  })
  if (eachTime) watch(successesAfterClose, () => page.visible && ask())
}

/**
 * Retries while `lacks` says that the page lacks something because an answer got lost. The pauses grow, but end as soon
 * as the connection is back. Nothing is asked for while nobody looks at the page, or after it has closed.
 */
export function retryWhileOpen(lacks: () => unknown, ask: () => unknown) {
  const page = useOpenPage()
  const scope = getCurrentScope()!
  let asks = false
  watch(
    () => Boolean(lacks()),
    async (failed) => {
      if (!failed || asks) return
      asks = true
      for (let pause = 1000; lacks(); pause *= 2) {
        await waitBeforeRetry(pause)
        if (!page.visible) await new Promise<void>((seen) => page.onShow(seen))
        if (!scope.active) return
        if (lacks()) await ask()
      }
      asks = false
    },
  )
}
