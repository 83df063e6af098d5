import { type ComponentInternalInstance, getCurrentInstance, getCurrentScope, inject, ref, watchEffect } from 'vue'
import { type Fields, nextTry } from '@/platform/http'
import { type OpenPage, onEveryPage, pageKey, platformName, textIn } from '@/platform/pages'
import { showToast, whileLoading } from '@/platform/prompts'
import { useOpenPage } from '@/platform/useOpenPage'
import type { held, Loaded } from './load'
import { notTwice } from './notTwice'
import { isAsSaid, namesPrice } from './sending'
import { type Outcome, outcomeOf, type ReplyEnvelope, withoutFields } from './service'
import { isTheirs, requireSignIn } from './session'
import { isBack } from './signIn'
import { appState } from './state'
import { words } from './words'

interface AskOptions {
  /** A question, which counts once however often it is asked. */
  asks?: boolean
  /** One whose lost answer is asked for twice more. */
  insists?: boolean
  /** Whether somebody waits for it. Without this everybody does for what is sent, and for a page's first question after it has opened or was tapped. */
  awaited?: boolean
}

/**
 * For what must not count twice: `seenIn` is where its user can check, should the answer get lost, "" being nowhere; undefined is
 * for what may count twice. `for` is whom or what it is for: the same is sent again only after a question, and at another price
 * only once that was read. What costs nothing, such as a comment, is `about` something instead.
 */
type Counts =
  | { seenIn?: undefined; for?: undefined; about?: undefined }
  | { seenIn: string | undefined; for: unknown; about?: undefined }
  | { seenIn: string; about: unknown; for?: undefined }

/** What a page has read never goes out as it is: its `sends` gives it, once the server has been asked anew. */
type Sent = Fields & { readonly [held]?: undefined }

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

/** Whether a text is among what was sent, also within a record that was written as text. */
const holds = (sent: unknown, text: string): boolean =>
  typeof sent === 'object' && sent
    ? Object.values(sent).some((part) => holds(part, text))
    : String(sent) === text || String(sent).includes(JSON.stringify(text))

/** What has reached the server isn't lost with the page. */
function forgetTyped(page: OpenPage, sent: Fields) {
  for (const field of page.typed) if (holds(sent, textIn(field))) page.typed.delete(field)
}

/** Counts what was sent by a page that had gone when it was done: whoever is back already may see things as they were. */
export const doneLate = ref(0)

/** What each part of a page has read. */
const readBy = new WeakMap<ComponentInternalInstance, Loaded<object>[]>()

/** Whatever this part of the page sends hangs on what it reads there. */
export function hangsOn(reply: Loaded<object>) {
  const part = getCurrentInstance()!
  readBy.set(part, [...(readBy.get(part) ?? []), reply])
}

/** What a part and those around it have read, and show. */
const readAround = (part: ComponentInternalInstance | null): Loaded<object>[] =>
  part ? [...(readBy.get(part) ?? []).filter(({ data }) => Object.keys(data).length), ...readAround(part.parent)] : []

/** What a page or a part of it works with: its address, its events and timers, the server. */
export function usePage() {
  const page = useOpenPage()
  const asker = inject(pageKey)!
  const part = getCurrentInstance()
  const scope = getCurrentScope()!

  /** Ends with what is asked for, at the latest when a good line would have brought it: nobody's next tap waits for a bad one. */
  const soon = async (asked: unknown) => void (await Promise.race([asked, page.wait(3000)]))

  /** Only sends: a success or a lost answer is for the caller to tell, also when the page has gone meanwhile. */
  async function send<T>(action: string, fields: Sent = {}, options: SendOptions = {}): Promise<Outcome<T>> {
    const { seenIn, insists, asks = insists, awaited = !asks || asker.expects } = options
    // What is picked from a form by hand doesn't go out over what others have changed, either.
    const fromForm = !asks && readBy.get(part!)?.some(({ isForm, loading }) => isForm && !loading)
    const hangs = (fromForm || options.for !== undefined) && page.onTop && !asker.asSaid
    if (hangs && !(await isAsSaid(asker, readAround(part), fromForm ? undefined : namesPrice))) return {}
    if (options.awaited === undefined) asker.expects = false
    // What began for one member never goes out for the next, whatever it has waited for.
    if (!isTheirs(asker) && !((await isBack()) && isTheirs(asker))) return {}
    const post = (answered?: () => void) => outcomeOf<T>(action, fields, { asker, awaited, answered })
    const what = JSON.stringify([withoutFields(action), options.for ?? options.about])
    let outcome = await (seenIn === undefined ? post() : notTwice(what, seenIn, post))
    for (const pause of insists ? [500, 1500] : []) {
      if (outcome.lost && scope.active) await nextTry(pause)
      if (outcome.lost && scope.active) outcome = await post()
    }
    if (outcome.done) forgetTyped(asker, fields)
    if (!scope.active && !asks) doneLate.value++
    return outcome
  }

  /**
   * Posts an action for who goes on after a refusal or a lost answer, too: `{ done, refused, lost }`, of which one is there,
   * or none once the page has gone or the app leads elsewhere. The user has been told.
   */
  async function outcome<T>(action: string, fields: Sent = {}, options: PostOptions = {}): Promise<Outcome<T>> {
    const { otherwise, leads, seenIn } = options
    const outcome = await send<T>(action, fields, options)
    const { done, lost, refused } = outcome
    // For whoever has left the page on which they tapped.
    if (!page.onTop && done && seenIn !== undefined)
      showToast({ text: `${done.message || '已提交'}${seenIn && `，可到${seenIn}查看`}`, icon: 'success' })
    lost?.tell(Boolean(otherwise))
    if (!scope.active) return {}
    // Nobody is led away from a page without a word.
    if (refused && page.onTop && options.awaited !== false) leads?.[refused.message ?? '']?.()
    if (lost || refused) await soon(otherwise?.())
    return scope.active ? outcome : {}
  }

  const post = async <T>(action: string, fields: Sent, options: PostOptions) =>
    (await outcome<T>(action, fields, options)).done

  return Object.assign(page, {
    send,
    outcome,
    soon,

    /** Posts an action and waits for its success. After anything else, of which the user has been told, the result is missing. */
    post,

    /** The same for a question: its lost answer is asked for twice more. */
    ask: <T>(action: string, fields?: Sent, options?: PostOptions) =>
      post<T>(action, fields ?? {}, { ...options, insists: true }),

    /**
     * Posts an action that changes what the page shows, tells its success in the server's words, and has the page ask how
     * things stand: behind a lost answer they may have changed, too, and a refusal may say that they had before. Gives the
     * reply of a success.
     */
    async change<T>(
      action: string,
      fields: Sent,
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

// ---------- what every page does ----------

/** How bright a colour is, however that is written: none is that of paper. */
function brightness(color = '') {
  const paint = document.createElement('canvas').getContext('2d')!
  for (const layer of ['#fff', color]) {
    paint.fillStyle = layer
    paint.fillRect(0, 0, 1, 1)
  }
  const [red, green, blue] = paint.getImageData(0, 0, 1, 1).data
  return red * 0.3 + green * 0.59 + blue * 0.11
}

/** The colour of a text, unless it couldn't be read on its ground: then white, or the design's own. */
function textOn(ground?: string, wish?: string) {
  const light = brightness(ground)
  if (wish && Math.abs(brightness(wish) - light) > 60) return wish
  return light < 128 ? '#fff' : undefined
}

/** What all pages inherit. Called once, before the first page. */
export function inheritBehaviour() {
  onEveryPage((page) => {
    page.barColor = page.entry.barColor ?? words.bgc
    page.barText = textOn(page.barColor, page.entry.barText ?? words.textc)
    if (page.entry.forMembers) requireSignIn(page)
    // Whatever begins there is theirs from now on.
    isTheirs(page)
  })
  watchEffect(() => {
    platformName.value = appState.appInfo.name || words.sysname || ''
  })
}
