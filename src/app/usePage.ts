import { getCurrentScope, inject, ref } from 'vue'
import type { Fields } from '@/platform/http'
import { type OpenPage, pageKey } from '@/platform/pageStack'
import { showToast, withLoading } from '@/platform/prompts'
import { markTextSent } from '@/platform/typedText'
import { useOpenPage } from '@/platform/useOpenPage'
import { sendWithDuplicateCheck } from './duplicates'
import { actionName, type OnResponse, type Outcome, type ReplyEnvelope, retryTwice, sendRequest } from './requests'
import { createMemberCheck, isSignedIn } from './session'

interface ReadOptions {
  readOnly?: boolean
  /** The action only reads data. It is retried twice if its response gets lost. */
  retries?: boolean
  /**
   * Show no message. This is the default for actions that only read data, except for the first one after the page has
   * opened or was tapped.
   */
  quiet?: boolean
}

/**
 * For actions that must not run twice, such as payments. `visibleIn` names the page where the user can check whether a
 * lost request succeeded. It is empty if there is no such page. `for` says whom or what the action is for. After a lost
 * response, the same action is sent again only if the user confirms. Without `visibleIn`, there is no such question.
 */
type DuplicateOptions = { visibleIn?: undefined; for?: unknown } | { visibleIn: string | undefined; for: unknown }

type SendOptions = ReadOptions & DuplicateOptions & { onResponse?: OnResponse }

export type PostOptions = SendOptions & {
  /** Keys: messages of the server. Values: what the page does after a refusal with this message. */
  onRefusal?: Record<string, () => unknown>
  /** Reloads the page's data after a refusal or a lost response, because the page may be outdated. */
  onFailure?: () => unknown
}

export type RefreshOptions = PostOptions & {
  /** The success message, instead of the server's; "" shows none. */
  successText?: string
}

/**
 * Counts actions, such as payments, that ended after their page had closed. When it changes, the page that is now
 * visible loads its data again.
 */
export const actionsAfterClose = ref(0)

/** Counts actions whose response got lost. They may have succeeded. */
export const lostResponses = ref(0)

/**
 * Returns whether a request shows no messages. By default, only the first request after the page has opened or was
 * tapped shows them.
 */
export function decideQuiet(page: OpenPage, quiet = !page.userWaits) {
  // The next request is no longer the first one.
  if (!quiet) page.userWaits = false
  return quiet
}

/** Gives a component the address, events and timers of its page, and functions for requests. */
export function usePage() {
  const page = useOpenPage()
  const self = inject(pageKey)!
  const scope = getCurrentScope()!
  const isSameMember = createMemberCheck()

  /** Waits for a reload, but 3 s at most: a slow connection must not keep a button locked. */
  const awaitReload = async (reloaded: unknown) => void (await Promise.race([reloaded, page.wait(3000)]))

  /**
   * Posts an action, and returns the outcome even if the page has closed. The caller has to show the success or the
   * lost response.
   */
  async function send<T>(action: string, fields: Fields = {}, options: SendOptions = {}): Promise<Outcome<T>> {
    const { visibleIn, retries, readOnly = retries } = options
    const quiet = decideQuiet(self, options.quiet ?? (readOnly ? undefined : false))
    if (!isSameMember()) return {}
    const post = (onResponse = options.onResponse) => sendRequest<T>(action, fields, { page: self, quiet, onResponse })
    const repeatAsGuest = async () => {
      const wasMember = isSignedIn()
      const outcome = await post()
      // If the sign-in has just expired, repeat the request as a guest, who may get an answer, too.
      return readOnly && wasMember && !isSignedIn() ? post() : outcome
    }
    const outcome =
      visibleIn !== undefined
        ? await sendWithDuplicateCheck(JSON.stringify([actionName(action), options.for]), visibleIn, post)
        : await (retries ? retryTwice(repeatAsGuest, () => scope.active) : repeatAsGuest())
    if (outcome.done) markTextSent(self, fields)
    if (outcome.lost && !readOnly) lostResponses.value++
    if (!scope.active && !readOnly) actionsAfterClose.value++
    return outcome
  }

  /**
   * Posts an action, for callers that also continue after a refusal or a lost response. Returns `done`, `refused` or
   * `lost`, and nothing if the page has closed or another page has opened. The user has already been told about a
   * failure.
   */
  async function request<T>(action: string, fields: Fields = {}, options: PostOptions = {}): Promise<Outcome<T>> {
    const { onFailure, onRefusal, visibleIn } = options
    const outcome = await send<T>(action, fields, options)
    const { done, lost, refused } = outcome
    // The user has left the page that would show the success, so show a toast.
    if (!page.onTop && done && visibleIn !== undefined)
      showToast({ text: `${done.message || '已提交'}${visibleIn && `，可到${visibleIn}查看`}`, icon: 'success' })
    lost?.showMessage(Boolean(onFailure))
    if (!scope.active) return {}
    // Call `onRefusal` only after a refusal that the user has seen.
    if (refused && page.onTop && !options.quiet) onRefusal?.[refused.message ?? '']?.()
    if (lost || refused) await awaitReload(onFailure?.())
    return scope.active ? outcome : {}
  }

  const post = async <T>(action: string, fields: Fields, options: PostOptions) =>
    (await request<T>(action, fields, options)).done

  return Object.assign(page, {
    send,
    request,
    awaitReload,

    /**
     * Posts an action and returns the reply if it succeeds. Otherwise the user has been told, and the result is
     * undefined.
     */
    post,

    /** Like `post`, for an action that only reads data. It is retried twice if its response gets lost. */
    fetchData: <T>(action: string, fields?: Fields, options?: PostOptions) =>
      post<T>(action, fields ?? {}, { ...options, retries: true }),

    /**
     * Posts an action that changes the page's data. After a success, shows a message, calls `refresh` and returns the
     * reply. After a refusal or a lost response, also calls `refresh`, because the page may be outdated.
     */
    async postAndRefresh<T>(
      action: string,
      fields: Fields,
      refresh: (done?: ReplyEnvelope<T>) => unknown,
      options?: RefreshOptions,
    ) {
      const { done } = await request<T>(action, fields, { ...options, onFailure: () => refresh() })
      const text = options?.successText ?? (done?.message || '操作成功')
      if (done && text) showToast({ text, icon: 'success' })
      if (done) await awaitReload(refresh(done))
      return done
    },

    whileLoading: <T>(text: string, run: () => Promise<T>) => withLoading(text, run, () => page.onTop),

    /**
     * Shows a toast with a tick, which blocks the page, and waits until it disappears. If the page closes first, the
     * promise never resolves.
     */
    showSuccess(text: string): Promise<void> {
      showToast({ text, icon: 'success', mask: true }, 1500)
      return page.wait(1500)
    },
  })
}
