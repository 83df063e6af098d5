import { getCurrentScope, inject, reactive, ref, watch } from 'vue'
import { type Fields, nextTry } from '@/platform/http'
import { pageKey } from '@/platform/pageStack'
import { read } from '@/platform/storage'
import { useOpenPage } from '@/platform/useOpenPage'
import { dayText } from './clock'
import { mergingForm } from './mergeForm'
import type { Outcome } from './requests'
import { type Sends, sendsFrom } from './staleCheck'
import { doneAfterClose, type PostOptions, usePage } from './usePage'

interface LoadOptions {
  /** Ask again whenever the user comes back to the page. */
  askOnReturn?: boolean
  /** Nobody waits for it, wherever it stands on the page: a failure isn't told. */
  quiet?: boolean
}

export interface Loaded<T extends object> {
  data: Partial<T>
  done: boolean
  failed: boolean
  /** Why it has failed, where the server has said so. */
  refused?: string
  /** A question is under way. */
  loading?: boolean
  ask: () => Promise<void>
  /**
   * Makes the lock of a button that sends what hangs on this, as `once` does. What goes out is what was there at the tap:
   * `build` gives it, or tells what is missing and gives nothing. The page asks anew, and says so if that has changed something;
   * else the request goes to `send`, which may still ask a question, and posts it.
   */
  sends: Sends
}

/** How a load asks the server: for its success, as `page.ask` does, or for whatever has become of it, as `page.outcome` does. */
export type Ask = ReturnType<typeof usePage>['ask']
type Load<T> = (ask: Ask, askAll: ReturnType<typeof usePage>['outcome']) => Promise<T | undefined>

/** Ends once a load or a list that asks has its newest answer, however long that takes. */
export async function answered(shown: { loading?: boolean }) {
  while (shown.loading) await new Promise((changed) => watch(() => shown.loading, changed, { once: true }))
}

/** Why something can't be shown, where that is known. */
export const reasonOf = ({ forMembers, refused }: Outcome<unknown>) => (forMembers ? afterSignIn : refused?.message)
export const afterSignIn = '登录后查看'

/**
 * What a page shows of the server, asked for at once and again by `ask`. `load` may take several steps: it returns what they
 * give together, or nothing when one has failed. It asks by what it is given. Only the newest question counts. `done` turns
 * true with the first completed one, also with a failed one; `failed` tells of the last one.
 */
export function useLoad<T extends object>(
  load: Load<T>,
  options: LoadOptions = {},
  form?: ReturnType<typeof mergingForm<Partial<T>>>,
) {
  const page = usePage()
  const self = inject(pageKey)!
  const reply = reactive({ data: {}, done: false, failed: false, ask: () => page.soon(ask()) }) as Loaded<T>
  let newest = 0
  /** The last question got no answer. */
  const lost = ref(false)

  /** An older question ends with the newest. */
  let last: Promise<void>
  const ask = (quiet?: boolean) => (last = askNow(quiet))
  async function askNow(quiet = options.quiet ?? !self.userWaits) {
    const question = ++newest
    reply.loading = true
    // All its steps are one question.
    if (!quiet) self.userWaits = false
    let [refused, isLost]: [string | undefined, boolean] = [undefined, false]
    const askAll = async <R>(action: string, fields?: Fields, more?: PostOptions) => {
      const outcome = await page.outcome<R>(action, fields, { ...more, asks: true, quiet })
      refused ??= reasonOf(outcome)
      isLost ||= Boolean(outcome.lost)
      return outcome
    }
    const data = await load(async <R>(...asked: Parameters<Ask>) => (await askAll<R>(...asked)).done, askAll)
    if (question !== newest) return last
    if (data) reply.data = form ? form.merge(reply.data, data) : data
    Object.assign(reply, { done: true, failed: !data, refused, loading: false })
    lost.value = !data && isLost
  }
  reply.sends = sendsFrom(ask, () => reply.failed, form)
  void ask()

  askOnReturn(ask, options.askOnReturn || Boolean(form))
  retryWhileOpen(() => lost.value, ask)
  return reply
}

/**
 * The same for a form that changes what is there already: its fields stand in `data`. What was typed there stays, all else is as
 * others have left it.
 */
export const useForm = <T extends object>(load: Load<T>, options?: LoadOptions) =>
  useLoad(load, options, mergingForm<Partial<T>>())

/** What a page shows of one action's reply, as `useLoad` does. */
export function useReply<T extends object>(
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
 * Asks again for what a page shows when its user comes back: each time, as for a form that keeps what was typed, or else only
 * after a night or a new sign-in, and not where there is a form.
 */
export function askOnReturn(ask: () => unknown, eachTime = false) {
  const page = useOpenPage()
  const now = () => dayText() + read('tavrel_user_token')
  let asked = now()
  page.onReturn(() => {
    const isOld = asked !== now()
    asked = now()
    if (eachTime || (isOld && !page.hasForm)) return ask()
  })
  if (eachTime) watch(doneAfterClose, () => page.visible && ask())
}

/**
 * Asks again by itself for what a page lacks because an answer got lost, for as long as the page is open: in growing pauses, at
 * once when the line is back, and only while somebody looks at it.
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
        await nextTry(pause)
        if (!page.visible) await new Promise<void>((seen) => page.onShow(seen))
        if (!scope.active) return
        if (lacks()) await ask()
      }
      asks = false
    },
  )
}
