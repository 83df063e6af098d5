import { getCurrentScope, inject, onScopeDispose, reactive, ref, shallowReactive, watch, watchEffect } from 'vue'
import { type Fields, nextTry } from '@/platform/http'
import { type OpenPage, onEveryPage, pageKey, platformName, textIn } from '@/platform/pages'
import { showToast, whileLoading } from '@/platform/prompts'
import { parseQuery } from '@/platform/query'
import { useOpenPage } from '@/platform/useOpenPage'
import { dayText } from './clock'
import { notTwice } from './notTwice'
import { isAwaited } from './once'
import { lacksAnswer, type Outcome, outcomeOf, type ReplyEnvelope, withoutFields } from './service'
import { isTheirs, requireSignIn } from './session'
import { isBack } from './signIn'
import { appState } from './state'
import { words } from './words'

interface SendOptions {
  /** For what must not count twice: where the user can see whether it has, should the answer get lost; "" is nowhere. */
  seenIn?: string
  /**
   * The same for what a form makes or pays once, whatever is changed in it before it is sent again. Only another `id`, `mid`
   * or `storeid` makes it something else, such as what another customer gets. Whoever has left the page meanwhile is told of
   * the success, too.
   */
  madeIn?: string
  /** Counts once however often it is sent, as a question does: a lost answer is asked for twice more. */
  insists?: boolean
  /** The page can do without it, as a checkout can without the offer of a card: where its area is closed, it shows nothing. */
  beside?: boolean
}

export interface PostOptions extends SendOptions {
  /** Where the server refuses with one of these messages, the page leads on from it. */
  leads?: Record<string, () => unknown>
  /** Asks how things stand, where it wasn't a success: the page may show what has gone, or miss what has been done. */
  otherwise?: () => unknown
  /** What the page shows of it, such as a number; undefined while it doesn't know. If `otherwise` changes that, it was done. */
  shows?: () => unknown
}

export interface ChangeOptions extends PostOptions {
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

/** For whoever has left the page on which they tapped. */
function tellLeft(message = '', madeIn = '') {
  showToast({ text: `${message || '已提交'}${madeIn && `，可到${madeIn}查看`}`, icon: 'success' })
}

/** Counts what was done for a tap on a page that had gone by then: whoever is back already may see it as it was. */
const doneLate = ref(0)

/** Pages that ask for something by themselves, such as how things stand after something was sent. */
const asksAnew = shallowReactive(new Set<OpenPage>())

/** What covers a page names what somebody has sent or opened, and ends with that. */
async function uncovered(page: OpenPage, ask: () => unknown) {
  asksAnew.add(page)
  try {
    await ask()
  } finally {
    asksAnew.delete(page)
  }
}

/** What a page or a part of it works with: its address, its events and timers, the server. */
export function usePage() {
  const page = useOpenPage()
  const asker = inject(pageKey)!
  let gone = false
  onScopeDispose(() => {
    gone = true
  })

  /** Only sends: a success or a lost answer is for the caller to tell, also when the page has gone meanwhile. */
  async function send<T>(action: string, fields: Fields = {}, options: SendOptions = {}): Promise<Outcome<T>> {
    const { seenIn, madeIn, insists, beside } = options
    // What began for one member never goes out for the next, whatever it has waited for.
    if (!isTheirs(asker) && !((await isBack()) && isTheirs(asker))) return {}
    const post = () => outcomeOf<T>(action, fields, asker, beside)
    const { id, mid, storeid } = { ...parseQuery(action), ...fields }
    // A password says who does it, not what is done, and isn't kept.
    const what =
      madeIn === undefined ? [action, { ...fields, pwd: '' }] : [withoutFields(action), [id, mid, storeid].join()]
    const place = madeIn ?? seenIn
    let outcome = await (place === undefined ? post() : notTwice(JSON.stringify(what), place, post))
    for (const pause of insists ? [500, 1500] : []) {
      if (outcome.lost && !gone) await nextTry(pause)
      if (outcome.lost && !gone) outcome = await post()
    }
    if (outcome.done) forgetTyped(asker, fields)
    if (gone && (outcome.done || outcome.lost) && !insists && isAwaited()) doneLate.value++
    return outcome
  }

  /**
   * Posts an action for who goes on after a refusal or a lost answer, too: `{ done, refused, lost }`, of which one is there,
   * or none once the page has gone or the app leads elsewhere. The user has been told.
   */
  async function outcome<T>(action: string, fields: Fields = {}, options: PostOptions = {}): Promise<Outcome<T>> {
    const { shows, otherwise, leads, madeIn } = options
    const before = shows?.()
    const outcome = await send<T>(action, fields, options)
    const { done, lost, refused } = outcome
    if (!page.onTop && done && madeIn !== undefined) tellLeft(done.message, madeIn)
    if (lost) {
      if (!shows) lost.tell(Boolean(otherwise))
      if (!gone && otherwise) await anew(otherwise)
      if (before !== undefined && (shows?.() ?? before) !== before) {
        lost.counted?.()
        forgetTyped(asker, fields)
        return gone ? {} : { done: { errno: 0, message: '操作成功', data: '' as T }, found: true }
      }
      if (shows) lost.tell()
    }
    if (gone) return {}
    if (refused && page.onTop) leads?.[refused.message ?? '']?.()
    if (refused && otherwise) await anew(otherwise)
    return outcome
  }

  const anew = (ask: () => unknown) => uncovered(asker, ask)

  const post = async <T>(action: string, fields?: Fields, options?: PostOptions) =>
    (await outcome<T>(action, fields, options)).done

  return Object.assign(page, {
    send,
    outcome,

    /** Posts an action and waits for its success. After anything else, of which the user has been told, the result is missing. */
    post,

    /** The same for a question: its lost answer is asked for twice more. */
    ask: <T>(action: string, fields?: Fields, options?: PostOptions) =>
      post<T>(action, fields, { ...options, insists: true }),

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
      const { done, found } = await outcome<T>(action, fields, { ...options, otherwise: () => refresh() })
      const text = options?.says ?? (done?.message || '操作成功')
      if (done && text) showToast({ text, icon: 'success' })
      if (done && !found) await anew(() => refresh(done))
      return done
    },

    /** Ends with what is asked for, at the latest when a good line would have brought it: nobody's next tap waits for a bad one. */
    soon: (asked: Promise<void>) => Promise.race([asked, page.wait(3000)]),

    /** Shows the loading indicator over the page while something runs. */
    whileLoading: <T>(text: string, run: () => Promise<T>) =>
      whileLoading(text, run, () => page.onTop && !asksAnew.has(asker)),

    /** Shows a toast with a tick, which keeps touches away. What waits for its end never follows once the page has gone. */
    showSuccess(text: string): Promise<void> {
      showToast({ text, icon: 'success', mask: true }, 1500)
      return page.wait(1500)
    },
  })
}

/**
 * Asks again for what a page shows when its user comes back: each time, and once more when something is done late that they
 * had left; or else only after a night, and not where there is a form.
 */
export function askOnReturn(ask: () => unknown, eachTime = false) {
  const page = useOpenPage()
  let day = dayText()
  page.onReturn(() => {
    const slept = day !== dayText()
    day = dayText()
    if (eachTime || (slept && !page.hasForm)) return ask()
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
  watch(
    () => Boolean(lacks()),
    async (failed) => {
      if (!failed || asks) return
      asks = true
      for (let pause = 1000; lacks() && lacksAnswer(asker); pause = Math.min(pause * 2, 30_000)) {
        await nextTry(pause)
        if (!page.visible) await new Promise<void>((seen) => page.onShow(seen))
        if (!scope.active) return
        if (lacks()) await uncovered(asker, ask)
      }
      asks = false
    },
  )
}

interface LoadOptions {
  /** Ask again whenever the user comes back to the page. */
  askOnReturn?: boolean
}

export interface Loaded<T extends object> {
  data: Partial<T>
  done: boolean
  failed: boolean
  /** Why the server has refused it, in its words. */
  refused?: string
  /** A question is under way. */
  loading?: boolean
  ask: () => Promise<void>
}

/** How a load asks the server: as `page.post` does. */
type Ask = ReturnType<typeof usePage>['post']

/**
 * What a page shows of the server, asked for at once and again by `ask`. `load` may take several steps: it returns what they
 * give together, or nothing when one has failed. It asks by what it is given, so that something shown already survives a lost
 * answer. Only the newest question counts. `done` turns true with the first completed one, also with a failed one; `failed`
 * tells of the last one.
 */
export function useLoad<T extends object>(load: (ask: Ask) => Promise<T | undefined>, options: LoadOptions = {}) {
  const page = usePage()
  const reply = reactive({ data: {}, done: false, failed: false, ask: () => page.soon(ask()) }) as Loaded<T>
  let newest = 0

  async function ask() {
    const question = ++newest
    reply.loading = true
    const insists = Object.keys(reply.data).length > 0
    let refused: string | undefined
    const data = await load(async <R>(action: string, fields?: Fields, options?: PostOptions) => {
      const outcome = await page.outcome<R>(action, fields, { ...options, insists })
      refused ??= outcome.refused?.message
      return outcome.done
    })
    if (question !== newest) return
    if (data) reply.data = data
    Object.assign(reply, { done: true, failed: !data, refused, loading: false })
  }
  void ask()

  askOnReturn(ask, options.askOnReturn)
  askUntilAnswered(() => reply.failed, ask)
  return reply
}

/** What a page shows of one action's reply, as `useLoad` does. */
export function useReply<T extends object>(
  action: string,
  fields: () => Fields = () => ({}),
  options?: LoadOptions & PostOptions,
) {
  return useLoad(async (ask) => {
    const reply = await ask<T>(action, fields(), options)
    return reply && (reply.data || ({} as T))
  }, options)
}

// ---------- what every page does ----------

/** White where black couldn't be read on a colour, however that is written. */
function textOn(color = '') {
  const paint = document.createElement('canvas').getContext('2d')!
  for (const layer of ['#fff', color]) {
    paint.fillStyle = layer
    paint.fillRect(0, 0, 1, 1)
  }
  const [red, green, blue] = paint.getImageData(0, 0, 1, 1).data
  return red * 0.3 + green * 0.59 + blue * 0.11 < 128 ? '#fff' : undefined
}

/** What all pages inherit. Called once, before the first page. */
export function inheritBehaviour() {
  onEveryPage('load', (page) => {
    page.barColor = page.entry.barColor ?? words.bgc
    page.barText = page.entry.barText || words.textc || textOn(page.barColor)
    if (page.entry.forMembers) requireSignIn(page)
    // Whatever begins there is theirs from now on.
    isTheirs(page)
  })
  watchEffect(() => {
    platformName.value = appState.appInfo.name || words.sysname || ''
  })
}
