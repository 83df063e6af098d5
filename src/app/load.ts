import { getCurrentScope, inject, reactive, ref, watch } from 'vue'
import { type Fields, waitBeforeRetry } from '@/platform/http'
import { pageKey } from '@/platform/pageStack'
import { readStorage } from '@/platform/storage'
import { useOpenPage } from '@/platform/useOpenPage'
import { dateInDays } from './clock'
import { createFormMerger } from './mergeForm'
import type { Outcome } from './requests'
import { type CheckedAction, createCheckedAction } from './staleCheck'
import { actionsAfterClose, decideQuiet, type PostOptions, usePage } from './usePage'

interface LoadOptions {
  /** Reload at every return to the page. By default, that happens only on a new day or after a new sign-in. */
  reloadOnReturn?: boolean
  /** Show no message if the request fails. */
  quiet?: boolean
}

export interface Loaded<T extends object> {
  data: Partial<T>
  done: boolean
  failed: boolean
  /** The reason to show after a failure. Undefined if a response got lost. */
  refused?: string
  loading?: boolean
  refresh: () => Promise<void>
  /**
   * Creates the action of a submit button. After a tap, `build` returns the request, or tells the user what is missing
   * and returns nothing. Then the page loads its data again. If the request has changed by then, the user is told, and
   * nothing is sent. Otherwise `send` receives the request, and may ask for confirmation before it posts. As in
   * `useAction`, further taps do nothing meanwhile.
   */
  checkedAction: CheckedAction
}

/** Sends a request that only reads data. Returns undefined unless it succeeds. */
export type FetchData = ReturnType<typeof usePage>['fetchData']
/** `fetchData` returns only successes. `fetchOutcome` also returns refusals and lost responses. */
type Load<T> = (fetchData: FetchData, fetchOutcome: ReturnType<typeof usePage>['request']) => Promise<T | undefined>

/** Waits until the data of `useLoad` or of a list has loaded. */
export async function untilLoaded(shown: { loading?: boolean }) {
  while (shown.loading) await new Promise((changed) => watch(() => shown.loading, changed, { once: true }))
}

export const failureReason = ({ forMembers, refused }: Outcome<unknown>) =>
  forMembers ? signInToView : refused?.message
export const signInToView = '登录后查看'

/**
 * Loads a page's data at once, and again with `refresh`. `load` may send several requests. It returns their data
 * together, or nothing if one of them has failed. Only the newest call counts. `done` becomes true after the first
 * attempt, even a failed one. `failed` describes the last attempt.
 */
export function useLoad<T extends object>(
  load: Load<T>,
  options: LoadOptions = {},
  form?: ReturnType<typeof createFormMerger<Partial<T>>>,
) {
  const page = usePage()
  const self = inject(pageKey)!
  const reply = reactive({ data: {}, done: false, failed: false, refresh: () => page.awaitReload(ask()) }) as Loaded<T>
  let latestRequest = 0
  /** Whether the last load failed because a response got lost. */
  const lost = ref(false)

  /** The newest call. Older calls wait for it, so that their callers also get the newest data. */
  let last: Promise<void>
  const ask = (quiet?: boolean) => (last = askNow(quiet))
  async function askNow(wantsQuiet = options.quiet) {
    const request = ++latestRequest
    reply.loading = true
    const quiet = decideQuiet(self, wantsQuiet)
    let [refused, isLost]: [string | undefined, boolean] = [undefined, false]
    const fetchOutcome = async <R>(action: string, fields?: Fields, more?: PostOptions) => {
      const outcome = await page.request<R>(action, fields, { ...more, readOnly: true, quiet })
      refused ??= failureReason(outcome)
      isLost ||= Boolean(outcome.lost)
      return outcome
    }
    const fetchData = async <R>(...asked: Parameters<FetchData>) => (await fetchOutcome<R>(...asked)).done
    const data = await load(fetchData, fetchOutcome)
    if (request !== latestRequest) return last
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
 * Like `useLoad`, for a form that edits an existing record. `data` holds the form's fields. After a reload, the user's
 * changes stay, and all other fields show the server's new values.
 */
export const useForm = <T extends object>(load: Load<T>, options?: LoadOptions) =>
  useLoad(load, options, createFormMerger<Partial<T>>())

/** Like `useLoad`, for a single request. */
export function useRequest<T extends object>(
  action: string,
  fields: () => Fields = () => ({}),
  options?: LoadOptions & Pick<PostOptions, 'onRefusal'>,
) {
  return useLoad(async (fetchData) => {
    const reply = await fetchData<T>(action, fields(), { onRefusal: options?.onRefusal })
    return reply && (reply.data || ({} as T))
  }, options)
}

/**
 * Calls `reload` when the user returns to the page. With `eachTime`, that happens at every return. Otherwise it happens
 * only on a new day or after a new sign-in, and never on a page with a form, where typed text could be lost.
 */
export function reloadOnReturn(reload: () => unknown, eachTime = false) {
  const page = useOpenPage()
  const now = () => dateInDays() + readStorage('tavrel_user_token')
  let asked = now()
  page.onReturn(() => {
    const isOld = asked !== now()
    asked = now()
    if (eachTime || (isOld && !page.hasForm)) return reload()
  })
  if (eachTime) watch(actionsAfterClose, () => page.visible && reload())
}

/**
 * Loads data again after a lost response. Calls `retry` with growing pauses, until `lacks` returns false. Waits while
 * the page is hidden, and stops when it closes.
 */
export function retryWhileOpen(lacks: () => unknown, retry: () => unknown) {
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
        if (lacks()) await retry()
      }
      asks = false
    },
  )
}
