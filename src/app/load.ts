import { getCurrentScope, inject, reactive, watch } from 'vue'
import { type Fields, nextTry } from '@/platform/http'
import { pageKey } from '@/platform/pages'
import { read } from '@/platform/storage'
import { useOpenPage } from '@/platform/useOpenPage'
import { dayText } from './clock'
import type { once } from './once'
import { doneLate, hangsOn, type PostOptions, usePage } from './page'
import { renewal } from './renewed'
import { sending } from './sending'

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
  if (eachTime) watch(doneLate, () => page.visible && ask())
}

/**
 * Asks again by itself for what a page lacks because no answer came, for as long as the page is open: in growing pauses, at
 * once when the line is back, and only while somebody looks at it.
 */
export function askUntilAnswered(lacks: () => unknown, ask: () => unknown) {
  const page = useOpenPage()
  const asker = inject(pageKey)!
  const scope = getCurrentScope()!
  let asks = false
  /** Nothing is asked again for what was refused. */
  let unanswered = 0
  watch(
    () => Boolean(lacks()),
    async (failed) => {
      if (!failed || asks) return
      asks = true
      for (let pause = 1000; lacks() && asker.unanswered > unanswered; pause *= 2) {
        await nextTry(pause)
        if (!page.visible) await new Promise<void>((seen) => page.onShow(seen))
        if (!scope.active) return
        unanswered = asker.unanswered
        if (lacks()) await ask()
      }
      asks = false
    },
  )
}

interface LoadOptions {
  /** Ask again whenever the user comes back to the page. */
  askOnReturn?: boolean
  /** False: nobody waits for it, wherever it stands on the page. */
  awaited?: false
}

/** What a page has read goes out as a whole by `sends` alone: that is what this mark is for, which only types know. */
export declare const held: unique symbol

export interface Loaded<T extends object> {
  data: Partial<T & { readonly [held]?: true }>
  done: boolean
  failed: boolean
  /** What stands in `data` is changed here. */
  isForm: boolean
  /** Why the server has refused it, in its words. */
  refused?: string
  /** A question is under way. */
  loading?: boolean
  /** What was typed into a form's `data` and others have changed, too: as it is here, and as they have left it. */
  collides?: [ours: unknown, theirs: unknown][]
  ask: () => Promise<void>
  /**
   * Makes the lock of a button that sends what hangs on this, as `once` does. What goes out is what was there at the tap:
   * `build` gives it, or tells what is missing and gives nothing. The page asks anew, and says so if that has changed something;
   * else the request goes to `send`, which may still ask a question, and posts it.
   */
  sends: <A extends unknown[], R extends object>(
    // biome-ignore lint/suspicious/noConfusingVoidType: whoever has told what is missing just returns
    build: (...given: A) => R | false | undefined | void,
    send: (request: Omit<R, typeof held>, ...given: A) => Promise<unknown>,
    options?: { forGood?: boolean },
  ) => ReturnType<typeof once<A>>
}

/** How a load asks the server: for its success, as `page.ask` does, or for whatever has become of it, as `page.outcome` does. */
export type Ask = ReturnType<typeof usePage>['ask']
type Load<T> = (ask: Ask, askAll: ReturnType<typeof usePage>['outcome']) => Promise<T | undefined>

/**
 * What a page shows of the server, asked for at once and again by `ask`. `load` may take several steps: it returns what they
 * give together, or nothing when one has failed. It asks by what it is given. Only the newest question counts. `done` turns
 * true with the first completed one, also with a failed one; `failed` tells of the last one.
 */
export function useLoad<T extends object>(load: Load<T>, options: LoadOptions = {}, isForm = false) {
  const page = usePage()
  const asker = inject(pageKey)!
  const reply = reactive({ data: {}, done: false, failed: false, isForm, ask: () => page.soon(ask()) }) as Loaded<T>
  reply.sends = sending(reply)
  if (options.awaited !== false) hangsOn(reply)
  const renewed = renewal<Partial<T>>((...both) => {
    reply.collides = [...(reply.collides ?? []), both]
  })
  let newest = 0

  async function ask() {
    const question = ++newest
    reply.loading = true
    // All its steps are one question.
    const { awaited = asker.expects } = options
    if (options.awaited === undefined) asker.expects = false
    // Something shown already survives a lost answer.
    const insists = Object.keys(reply.data).length > 0
    let refused: string | undefined
    const askAll = async <R>(action: string, fields?: Fields, more?: PostOptions) => {
      const outcome = await page.outcome<R>(action, fields, { ...more, asks: true, insists, awaited })
      refused ??= outcome.refused?.message
      return outcome
    }
    const data = await load(async <R>(...asked: Parameters<Ask>) => (await askAll<R>(...asked)).done, askAll)
    if (question !== newest) return
    if (data) reply.data = isForm ? renewed(reply.data, data) : data
    Object.assign(reply, { done: true, failed: !data, refused, loading: false })
  }
  void ask()

  askOnReturn(ask, options.askOnReturn || isForm)
  askUntilAnswered(() => reply.failed, ask)
  return reply
}

/**
 * The same for a form that changes what is there already: its fields stand in `data`. What was typed there stays, all else is as
 * others have left it.
 */
export const useForm = <T extends object>(load: Load<T>, options?: LoadOptions) => useLoad(load, options, true)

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
