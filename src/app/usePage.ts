import { getCurrentScope, inject, ref } from 'vue'
import type { Fields } from '@/platform/http'
import { pageKey } from '@/platform/pageStack'
import { showToast, withLoading } from '@/platform/prompts'
import { markTextSent } from '@/platform/typedText'
import { useOpenPage } from '@/platform/useOpenPage'
import { sendWithDuplicateCheck } from './duplicates'
import { actionName, type OnResponse, type Outcome, type ReplyEnvelope, retryTwice, sendRequest } from './requests'
import { createMemberCheck, isSignedIn } from './session'

interface AskOptions {
  /** The action only reads. */
  asks?: boolean
  /** The action only reads, and is retried twice if its answer gets lost. */
  insists?: boolean
  /**
   * Nobody waits for the answer: no message is shown. Unless told otherwise, that holds for every action that only
   * reads, except the first one after the page has opened or was tapped.
   */
  quiet?: boolean
}

/**
 * For actions that must not count twice. `seenIn` says where the user can check whether one has counted if its answer
 * gets lost, and is empty if there is nowhere to check; `for` says whom or what the action is for. After a lost answer,
 * the same action is sent again only if the user agrees. Without `seenIn` it may count twice.
 */
type Counts = { seenIn?: undefined; for?: unknown } | { seenIn: string | undefined; for: unknown }

type SendOptions = AskOptions & Counts & { answered?: OnResponse }

export type PostOptions = SendOptions & {
  /** What the page does after a refusal, by the server's message. */
  leads?: Record<string, () => unknown>
  /**
   * Asks the server how things stand after a refusal or a lost answer: the page may show what has gone, or miss what
   * was done after all.
   */
  otherwise?: () => unknown
}

export type ChangeOptions = PostOptions & {
  /** The message that tells of a success, in place of the server's; "" shows none. */
  says?: string
}

/**
 * Counts what was done for pages that had closed before the answer came, such as a payment. When it changes, the page
 * to which the user has gone back asks the server again.
 */
export const successesAfterClose = ref(0)

/** Goes up when the answer to something that was sent got lost: it may have arrived. */
export const lostResponses = ref(0)

/** What a page or a part of it works with: its address, its events and timers, the server. */
export function usePage() {
  const page = useOpenPage()
  const self = inject(pageKey)!
  const scope = getCurrentScope()!
  const stays = createMemberCheck()

  /** Waits for a reload, but 3 s at most: a slow connection must not keep a button locked. */
  const soon = async (asked: unknown) => void (await Promise.race([asked, page.wait(3000)]))

  /** Posts an action. The caller tells the user of a success or a lost answer, even if the page has gone meanwhile. */
  async function send<T>(action: string, fields: Fields = {}, options: SendOptions = {}): Promise<Outcome<T>> {
    const { seenIn, insists, asks = insists, quiet = Boolean(asks) && !self.userWaits } = options
    if (!quiet) self.userWaits = false
    if (!stays()) return {}
    const post = (answered = options.answered) => sendRequest<T>(action, fields, { page: self, quiet, answered })
    const ask = async () => {
      const wasMember = isSignedIn()
      const outcome = await post()
      // If the sign-in has just expired, the request is repeated as a guest's, which may get an answer, too.
      return asks && wasMember && !isSignedIn() ? post() : outcome
    }
    const outcome =
      seenIn !== undefined
        ? await sendWithDuplicateCheck(JSON.stringify([actionName(action), options.for]), seenIn, post)
        : await (insists ? retryTwice(ask, () => scope.active) : ask())
    if (outcome.done) markTextSent(self, fields)
    if (outcome.lost && !asks) lostResponses.value++
    if (!scope.active && !asks) successesAfterClose.value++
    return outcome
  }

  /**
   * Posts an action, for callers that also go on after a refusal or a lost answer. The result holds one of `done`,
   * `refused` and `lost`, or none once the page has gone or the app has led elsewhere. The user has been told.
   */
  async function outcome<T>(action: string, fields: Fields = {}, options: PostOptions = {}): Promise<Outcome<T>> {
    const { otherwise, leads, seenIn } = options
    const outcome = await send<T>(action, fields, options)
    const { done, lost, refused } = outcome
    // The user has left the page that would show the success.
    if (!page.onTop && done && seenIn !== undefined)
      showToast({ text: `${done.message || '已提交'}${seenIn && `，可到${seenIn}查看`}`, icon: 'success' })
    lost?.showMessage(Boolean(otherwise))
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

    /** Posts an action and returns the reply of a success. Otherwise there is none, and the user has been told. */
    post,

    /** Like `post`, for an action that only reads: it is retried twice if its answer gets lost. */
    fetchData: <T>(action: string, fields?: Fields, options?: PostOptions) =>
      post<T>(action, fields ?? {}, { ...options, insists: true }),

    /**
     * Posts an action that changes what the page shows, tells of its success in the server's words, and calls
     * `refresh`. It does so after a lost answer, too, since the change may have been made, and after a refusal, since
     * the page may be out of date. Returns the reply of a success.
     */
    async postAndRefresh<T>(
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
    whileLoading: <T>(text: string, run: () => Promise<T>) => withLoading(text, run, () => page.onTop),

    /**
     * Shows a toast with a tick, which keeps touches away, and waits for its end; for ever, if the page closes first.
     */
    showSuccess(text: string): Promise<void> {
      showToast({ text, icon: 'success', mask: true }, 1500)
      return page.wait(1500)
    },
  })
}
