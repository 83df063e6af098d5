import { getCurrentScope, inject, ref } from 'vue'
import type { Fields } from '@/platform/http'
import { pageKey } from '@/platform/pageStack'
import { showToast, whileLoading } from '@/platform/prompts'
import { forgetSent } from '@/platform/typed'
import { useOpenPage } from '@/platform/useOpenPage'
import { sendOnce } from './duplicates'
import { type Outcome, outcomeOf, type ReplyEnvelope, retryTwice, withoutFields } from './requests'
import { isSignedIn, memberStays } from './session'

interface AskOptions {
  /** It only reads. */
  asks?: boolean
  /** The same, with two more tries where the answer gets lost. */
  insists?: boolean
  /** Nobody waits for the answer. Without this that holds for all questions but a page's first after it has opened or was tapped. */
  quiet?: boolean
}

/**
 * For what must not count twice: `seenIn` is where its user can check, should the answer get lost, "" being nowhere, and `for`
 * whom or what it is for: the same is sent again only after a question. Without `seenIn` it may count twice.
 */
type Counts = { seenIn?: undefined; for?: unknown } | { seenIn: string | undefined; for: unknown }

type SendOptions = AskOptions & Counts

export type PostOptions = SendOptions & {
  /** Where the server refuses with one of these messages, the page leads on from it. */
  leads?: Record<string, () => unknown>
  /** Asks how things stand, where it wasn't a success: the page may show what has gone, or miss what has been done. */
  otherwise?: () => unknown
}

export type ChangeOptions = PostOptions & {
  /** What tells of a success, in place of the server's words; "" is nothing. */
  says?: string
}

/**
 * Goes up when something was done for a page that its user had left already, such as a payment: the page below, to which they
 * have come back, asks anew.
 */
export const doneAfterClose = ref(0)

/** What a page or a part of it works with: its address, its events and timers, the server. */
export function usePage() {
  const page = useOpenPage()
  const self = inject(pageKey)!
  const scope = getCurrentScope()!
  const stays = memberStays()

  /** Waits for what is asked anew, but 3 s at most: a slow line must not keep a button locked. */
  const soon = async (asked: unknown) => void (await Promise.race([asked, page.wait(3000)]))

  /** Only sends: a success or a lost answer is for the caller to tell, also when the page has gone meanwhile. */
  async function send<T>(action: string, fields: Fields = {}, options: SendOptions = {}): Promise<Outcome<T>> {
    const { seenIn, insists, asks = insists, quiet = Boolean(asks) && !self.userWaits } = options
    if (!quiet) self.userWaits = false
    if (!stays()) return {}
    const post = () => outcomeOf<T>(action, fields, { page: self, quiet })
    const ask = async () => {
      const wasMember = isSignedIn()
      const outcome = await post()
      // Where a sign-in has just run out, guests may get an answer, too.
      return asks && wasMember && !isSignedIn() ? post() : outcome
    }
    const outcome =
      seenIn !== undefined
        ? await sendOnce(JSON.stringify([withoutFields(action), options.for]), seenIn, post)
        : await (insists ? retryTwice(ask, () => scope.active) : ask())
    if (outcome.done) forgetSent(self, fields)
    if (!scope.active && !asks) doneAfterClose.value++
    return outcome
  }

  /**
   * Posts an action for who goes on after a refusal or a lost answer, too: `{ done, refused, lost }`, of which one is there,
   * or none once the page has gone or the app leads elsewhere. The user has been told.
   */
  async function outcome<T>(action: string, fields: Fields = {}, options: PostOptions = {}): Promise<Outcome<T>> {
    const { otherwise, leads, seenIn } = options
    const outcome = await send<T>(action, fields, options)
    const { done, lost, refused } = outcome
    // For whoever has left the page on which they tapped.
    if (!page.onTop && done && seenIn !== undefined)
      showToast({ text: `${done.message || '已提交'}${seenIn && `，可到${seenIn}查看`}`, icon: 'success' })
    lost?.tell(Boolean(otherwise))
    if (!scope.active) return {}
    // Only a refusal that was shown leads on.
    if (refused && page.onTop && !options.quiet) leads?.[refused.message ?? '']?.()
    if (lost || refused) await soon(otherwise?.())
    return scope.active ? outcome : {}
  }

  const post = async <T>(action: string, fields: Fields, options: PostOptions) =>
    (await outcome<T>(action, fields, options)).done

  return Object.assign(page, {
    send,
    outcome,
    soon,

    /** Posts an action and waits for its success. After anything else, of which the user has been told, the result is missing. */
    post,

    /** The same for a question: its lost answer is asked for twice more. */
    ask: <T>(action: string, fields?: Fields, options?: PostOptions) =>
      post<T>(action, fields ?? {}, { ...options, insists: true }),

    /**
     * Posts an action that changes what the page shows, tells its success in the server's words, and has the page ask how
     * things stand: behind a lost answer they may have changed, too, and a refusal may say that they had before. Gives the
     * reply of a success.
     */
    async change<T>(
      action: string,
      fields: Fields,
      refresh: (done?: ReplyEnvelope<T>) => unknown,
      options?: ChangeOptions,
    ) {
      const { done } = await outcome<T>(action, fields, { ...options, otherwise: () => refresh() })
      const text = options?.says ?? (done?.message || '操作成功')
      if (done && text) showToast({ text, icon: 'success' })
      if (done) await soon(refresh(done))
      return done
    },

    /** Shows the loading indicator over the page while something runs. */
    whileLoading: <T>(text: string, run: () => Promise<T>) => whileLoading(text, run, () => page.onTop),

    /** Shows a toast with a tick, which keeps touches away. What waits for its end never follows once the page has gone. */
    showSuccess(text: string): Promise<void> {
      showToast({ text, icon: 'success', mask: true }, 1500)
      return page.wait(1500)
    },
  })
}
