import { withGlobal } from '@sinonjs/fake-timers'
import { onTestFinished } from 'vitest'
import { createCity } from '../demo/areas.ts'
import type { City } from '../demo/city/city.ts'
import { regionTree } from '../demo/city/regions.ts'
import { getActionQuery, handleRequest } from '../demo/handleRequest.ts'
import { drawQrCode } from '../demo/pictures/codes.ts'
import { createPreferencesPlugin, makePhone, type Plugins } from './phone.ts'

interface Options {
  /** Signed in as the city's first member, unless true. */
  guest?: boolean
  /** Records that an earlier run has left. The city's agent and the regions are known without; null is a first launch. */
  storage?: Record<string, unknown>
  /** Where the device is, as satellites say; refused without. */
  position?: { lat: number; lng: number }
  /** On an Android phone, whose plugins answer so; else in a browser. */
  phone?: Plugins
}

/** How the app moves in the history. */
interface Navigation {
  traverseTo(key: string): { committed: Promise<unknown> }
}

/** The smallest picture there is. */
export const onePixelPng = Uint8Array.from(
  atob('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR4nGNoAAAAggCBd81ytgAAAABJRU5ErkJggg=='),
  (sign) => sign.charCodeAt(0),
)

/** A picture of a code, as somebody takes it to scan what it holds. */
export const createQrCodeFile = (text: string) => new File([drawQrCode(text)], 'code.svg', { type: 'image/svg+xml' })

/**
 * Opens the app at an address, in a frame of its own with a fresh city behind it. Time stands still there:
 * `pass` lets it go on. Without an address the app opens as it does for a user.
 */
export async function openApp(
  url = '',
  prepare: (city: City) => void = () => {},
  { guest, storage = {}, position, phone }: Options = {},
) {
  const city = createCity()
  prepare(city)
  const left = Object.entries({ agencyData: city.agents[0], cityList: regionTree(), ...storage }).filter(
    ([, value]) => value !== null,
  )
  const records = new Map(left.map(([key, value]) => [key, JSON.stringify(value)]))
  if (!guest) records.set('tavrel_user_token', JSON.stringify(city.members[0].token))
  const preferences = createPreferencesPlugin(new Map(records))
  const tab = new Map<string, string>()

  const requests: { action: string; fields: Record<string, string> }[] = []
  const outside: string[] = []
  const saved: string[] = []
  const lost = new Set<string>()
  const held = new Map<string, Promise<void>>()
  /** Whether the next answer gets lost, where every second one does. */
  let loses: boolean | undefined
  let chosen: (string | File)[] = []
  let pending = 0
  /** Code and pictures on their way to the page, which a reload forgets. */
  let loads = { pending: 0 }
  /** An exception in the city, which the app takes for a lost answer. */
  let fault: Error | undefined
  /** Whether the app has begun a move in the history that hasn't arrived yet. */
  let moving = false
  let clock!: ReturnType<ReturnType<typeof withGlobal>['install']>
  let tell!: ReturnType<typeof makePhone>

  /** Whoever holds an answer back doesn't wait for it. */
  async function whileHeld<T>(answer: T | Promise<T>): Promise<T> {
    pending--
    try {
      return await answer
    } finally {
      pending++
    }
  }
  const scripted = city.replies.get.bind(city.replies)
  city.replies.get = (action) => {
    const reply = scripted(action)
    return reply && ((ask) => whileHeld(reply(ask)))
  }

  Object.assign(window, {
    beforeApp(frame: Window & typeof globalThis) {
      clock = withGlobal(frame).install({
        // On a whole second, so that it stays the same one for a while.
        now: Math.ceil(city.now() / 1000) * 1000,
        toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
      })
      city.now = () => clock.now
      Object.defineProperty(frame, 'localStorage', { value: storageOf(records) })
      Object.defineProperty(frame, 'sessionStorage', { value: storageOf(tab) })
      const getCurrentPosition = (found: (position: object) => void, refused: (error: Error) => void) =>
        position
          ? found({ coords: { latitude: position.lat, longitude: position.lng } })
          : refused(new Error('refused'))
      Object.defineProperty(frame.navigator, 'geolocation', { value: { getCurrentPosition } })
      if (phone) tell = makePhone(frame, { ...preferences, ...phone })
      const { navigation } = frame as unknown as { navigation: Navigation }
      const traverseTo = navigation.traverseTo.bind(navigation)
      const arrive = () => {
        moving = false
      }
      arrive()
      navigation.traverseTo = (key) => {
        moving = true
        const move = traverseTo(key)
        move.committed.catch(arrive)
        return move
      }
      frame.addEventListener('popstate', arrive)
      frame.open = (address) => {
        outside.push(String(address))
        return null
      }
      frame.HTMLAnchorElement.prototype.click = function () {
        if (this.download) saved.push(this.download)
        else frame.HTMLElement.prototype.click.call(this)
      }
      frame.HTMLInputElement.prototype.click = function () {
        const files = new DataTransfer()
        for (const file of this.multiple ? chosen : chosen.slice(0, 1)) {
          files.items.add(typeof file === 'string' ? new frame.File([onePixelPng], file, { type: 'image/png' }) : file)
        }
        this.files = files.files
        this.dispatchEvent(new Event(chosen.length ? 'change' : 'cancel'))
      }
      const own = { pending: 0 }
      loads = own
      const countLoad = <T>(load: Promise<T>) => {
        own.pending++
        return load.finally(() => own.pending--)
      }
      Object.assign(frame, { countLoad })
      const { decode } = frame.HTMLImageElement.prototype
      frame.HTMLImageElement.prototype.decode = function () {
        return countLoad(decode.call(this))
      }
      frame.fetch = async (address, init) => {
        pending++
        try {
          const request = new Request(new URL(String(address), location.href), init)
          const url = new URL(request.url)
          const asked = (init?.body ?? url.searchParams) as Iterable<[string, string]>
          const action = url.pathname.endsWith('.php') ? getActionQuery(url) : url.pathname
          requests.push({ action, fields: Object.fromEntries(asked) })
          const reply = await handleRequest(city, request).catch((error) => {
            // A scripted one is a lost answer.
            if (!city.replies.has(action)) fault ??= error
            throw error
          })
          if (!reply) return await fetch(request)
          // Read already, so that the app never looks idle while it reads.
          const text = await reply.text()
          reply.text = async () => text
          const late = [...held.keys()].find((part) => url.href.includes(part))
          if (late) {
            const comes = held.get(late)
            held.delete(late)
            await whileHeld(comes)
          }
          const gone = [...lost].find((part) => url.href.includes(part))
          if (gone && lost.delete(gone)) return new Response('', { status: 504 })
          if (loses !== undefined && url.pathname.endsWith('.php')) {
            loses = !loses
            if (!loses) return new Response('', { status: 504 })
          }
          return reply
        } finally {
          pending--
        }
      }
    },
  })

  const frame = document.createElement('iframe')
  frame.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%; border: 0'
  frame.src = `/app/index.html${url && `#/${url}`}`
  document.body.append(frame)
  onTestFinished(({ task }) => {
    frame.remove()
    if (fault && !task.result?.errors?.some(({ message }) => message === fault?.message)) throw fault
  })
  const loaded = () => new Promise((done) => frame.addEventListener('load', done, { once: true }))
  await loaded()
  let { body } = frame.contentDocument!
  // The app may load itself anew.
  frame.addEventListener('load', () => {
    body = frame.contentDocument!.body
  })

  /** Waits until the app has nothing left to do but to wait for time or for the user. */
  async function settle() {
    const waits = () => pending + loads.pending > 0
    const busy = () =>
      waits() || body.querySelector('[class*="enter-from"], [class*="leave-active"], .page[aria-busy=true]')
    for (let quiet = 0, tries = 0; quiet < 6 && (waits() || tries < 200); quiet = busy() ? 0 : quiet + 1, tries++) {
      // A slow answer must not let the time run away that a toast has.
      if (!waits()) clock.tick(5)
      await new Promise((done) => setTimeout(done))
    }
  }

  const nextMove = () => new Promise((done) => frame.contentWindow!.addEventListener('popstate', done, { once: true }))

  /** Waits until the history has an entry for the pages that are open: the app moves there in its own time. */
  async function historyAgrees() {
    const there = () =>
      !moving && frame.contentWindow!.history.state?.urls?.length === body.querySelectorAll('.page-body').length
    for (let tries = 0; tries < 500 && !there(); tries++) await new Promise((done) => setTimeout(done, 10))
  }

  /** Waits for something to be there; fails with what the screen says instead. */
  async function until<T>(what: string, find: () => T | undefined | false): Promise<T> {
    for (let tries = 0; tries < 200; tries++) {
      if (fault) throw fault
      const found = find()
      if (found) return found
      // What the browser itself works on, a picture to save, may take longer than the app: its time stands still then.
      if (tries < 100) await settle()
      else await new Promise((done) => setTimeout(done, 50))
    }
    throw new Error(`${what} is not there. The screen says:\n${body.innerText}`)
  }

  /** What a user would name so, innermost elements, where a finger can reach them; in the row that says `within`. */
  function reachable(name: string, within = '') {
    const all = [...body.querySelectorAll<HTMLElement>('*')]
    const word = name.split(/\s/)[0]
    const named = all.filter(
      (element) =>
        [element.getAttribute('aria-label'), element.getAttribute('placeholder'), element.getAttribute('alt')].includes(
          name,
        ) ||
        // What can be read takes long to ask for, so only of those that may say it.
        (element.textContent.includes(word) && element.innerText?.trim() === name),
    )
    const row = within
      ? all.findLast((one) => one.innerText?.includes(within) && named.some((element) => one.contains(element)))
      : body
    const found = named
      .filter((element) => row?.contains(element) && !element.closest(':disabled'))
      .filter((element, _, all) => !all.some((other) => other !== element && element.contains(other)))
      .filter((element) => {
        element.scrollIntoView({ block: 'nearest' })
        const { left, top, width, height } = element.getBoundingClientRect()
        // In the middle, in a corner, since a mask is tapped beside what lies on it, or at the rim of what has stepped aside.
        const spots = [
          [0.5, 0.5],
          [0.02, 0.02],
          [0.08, 0.5],
        ]
        return spots.some(([right, down]) => {
          const touched = frame.contentDocument!.elementFromPoint(left + width * right, top + height * down)
          return touched && (element.contains(touched) || touched.contains(element))
        })
      })
    // A button that lets touches through is dead, for good or until the rows around it stand still.
    const isDead = (element: HTMLElement) => {
      const button = element.closest('button')
      return button && getComputedStyle(button).pointerEvents === 'none'
    }
    return found.some(isDead) ? [] : found
  }

  async function click(element: HTMLElement) {
    // Vue takes no click from the very moment in which an element came, and time stands still here.
    clock.tick(1)
    element.click()
    await settle()
    await historyAgrees()
  }

  /** Taps the one thing of this name; where several rows have it, in the one that says `within`. */
  async function tap(name: string, within?: string) {
    const found = await until(`"${name}" to tap`, () => {
      const all = reachable(name, within)
      return all.length > 0 && all
    })
    // A heading may say what a button does, and beside a popup a tap closes it as its own button does.
    const buttons = found.filter(
      (one) => one.closest('button, a, input, [role]:not([role=dialog])') && !one.matches('.van-overlay'),
    )
    const [element, ...others] = buttons.length ? buttons : found
    if (others.length) throw new Error(`"${name}" could be one of ${others.length + 1}: say what stands in its row`)
    element.scrollIntoView({ block: 'nearest' })
    await click(element)
  }

  /** Taps the last of several that say the same. */
  async function tapLast(name: string, within?: string) {
    const element = await until(`"${name}" to tap`, () => reachable(name, within).at(-1))
    await click(element)
  }

  /** The field of this name, the last where there are several. */
  function fieldOf(name: string) {
    const named = reachable(name).at(-1) as (HTMLInputElement & { control?: HTMLInputElement }) | undefined
    return named?.control ?? named
  }

  async function type(name: string, text: string) {
    const field = await until(`the field "${name}"`, () => fieldOf(name))
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
    field.dispatchEvent(new Event('change', { bubbles: true }))
    field.dispatchEvent(new FocusEvent('blur'))
    await settle()
    return field
  }

  async function pass(ms: number) {
    await clock.tickAsync(ms)
    city.runDueEvents()
    await settle()
  }

  await settle()
  return {
    city,
    frame,
    window: frame.contentWindow!,
    settle,
    /** All that can be read on the screen. */
    text: () => body.innerText,
    /** The address that the browser shows, once the app's own moves in the history have ended. */
    async address() {
      await historyAgrees()
      return frame.contentWindow!.location.hash.slice(2)
    },
    /** The addresses of the open pages in the history, once the app's own moves there have ended. */
    async addresses(): Promise<string[]> {
      await historyAgrees()
      return frame.contentWindow!.history.state.urls
    },
    title: () => body.querySelector<HTMLElement>('.page:not(.covered) .bar-title')?.innerText,
    /** Waits until a text can be read. */
    see: (text: string) => until(`"${text}"`, () => body.innerText.includes(text)),
    tap,
    tapLast,
    /**
     * Taps what opens the phone's chooser, the last where there are several, and picks these files there, or some of these
     * names; none closes it. A second name is that of its row.
     */
    async choose(name: string | [name: string, within: string], ...files: (string | File)[]) {
      chosen = files
      const [opener, within] = [name].flat()
      await tapLast(opener, within)
    },
    /** Fills in a field, and leaves it. */
    type,
    /** Fills in a field, and presses the keyboard's key. */
    async search(name: string, text: string) {
      const field = await type(name, text)
      field.form!.requestSubmit()
      await settle()
    },
    /** What is in a field. */
    getFieldValue: (name: string) => fieldOf(name)?.value,
    /** Drags a finger from the middle of something, so many px to the right and down. */
    async swipe(name: string, right: number, down: number) {
      const element = await until(`"${name}" to swipe`, () => reachable(name).at(-1))
      const { left, top, width, height } = element.getBoundingClientRect()
      const target = frame.contentDocument!.elementFromPoint(left + width / 2, top + height / 2)!
      const view = frame.contentWindow as Window & typeof globalThis
      const touch = (type: string, way: number) => {
        const [clientX, clientY] = [left + width / 2 + right * way, top + height / 2 + down * way]
        const finger = new view.Touch({ identifier: 1, target, clientX, clientY })
        const touches = type === 'touchend' ? [] : [finger]
        const options = { bubbles: true, cancelable: true, touches, changedTouches: [finger] }
        target.dispatchEvent(new view.TouchEvent(type, options))
      }
      target.dispatchEvent(new view.PointerEvent('pointerdown', { bubbles: true }))
      touch('touchstart', 0)
      for (const way of [0.1, 0.5, 1]) touch('touchmove', way)
      touch('touchend', 1)
      await settle()
    },
    /** Moves something with a mouse, so many px to the right and down. */
    async drag(name: string, right: number, down: number) {
      const element = await until(`"${name}" to drag`, () => reachable(name).at(-1))
      const { left, top } = element.getBoundingClientRect()
      // Only real pointers can be held.
      ;(frame.contentWindow as Window & typeof globalThis).Element.prototype.setPointerCapture = () => {}
      for (const [type, part] of [
        ['pointerdown', 0],
        ['pointermove', 0.5],
        ['pointermove', 1],
        ['pointerup', 1],
        ['click', 1],
      ] as const) {
        const held = { movementX: right / 2, buttons: 1 }
        const place = { clientX: left + 5 + right * part, clientY: top + 5 + down * part, ...held }
        element.dispatchEvent(
          new PointerEvent(type, { bubbles: true, isPrimary: true, pointerType: 'mouse', ...place }),
        )
        if (type !== 'click')
          element.dispatchEvent(new MouseEvent(type.replace('pointer', 'mouse'), { bubbles: true, ...place }))
      }
      await settle()
    },
    /** Hands the phone to another member, who is signed in then. */
    switchMember(mid: number) {
      const [one, other] = [city.members.find(({ token }) => token)!, city.member(mid)]
      other.token = one.token
      if (one !== other) one.token = undefined
      return other
    },
    /** Lets time pass, in ms, for the app and for the city. */
    pass,
    /** Waits until a question that gets no answer is given up, after its last try. */
    async passAllRetries() {
      for (const pause of [500, 1500]) await pass(pause)
    },
    /** The city does what it is asked to, but its next answer to an action gets lost. */
    loseResponse: (action: string) => void lost.add(action),
    /** The city does what it is asked to, but its next answer to an action is on its way until the result is called. */
    holdResponse(action: string) {
      let arrive!: () => void
      held.set(action, new Promise((done) => (arrive = done)))
      return arrive
    },
    /** The city does all that it is asked to, but every second answer gets lost, with true from the next one on; or none again. */
    loseEverySecondResponse(next?: boolean) {
      loses = next
    },
    /** A plugin of the phone tells something by itself. */
    tell: (event: string) => tell(event),
    /** Leaves the app for another one, and comes back. */
    async leaveAndReturn() {
      for (const value of ['hidden', 'visible']) {
        Object.defineProperty(frame.contentDocument, 'visibilityState', { value, configurable: true })
        frame.contentDocument!.dispatchEvent(new Event('visibilitychange'))
      }
      await settle()
    },
    /** Types an address, once the app's own moves in the history have ended. */
    async visit(url: string) {
      await historyAgrees()
      const { location } = frame.contentWindow!
      const [moved, before] = [nextMove(), location.href]
      location.hash = `#/${url}`
      // One that is there already opens nothing.
      if (location.href !== before) await moved
      await settle()
    },
    async goBack(entries = 1) {
      const moved = nextMove()
      frame.contentWindow!.history.go(-entries)
      await moved
      // Where only a popup closes, the app moves forward again.
      await historyAgrees()
      await settle()
    },
    async reload() {
      frame.contentWindow!.location.reload()
      await loaded()
      await settle()
    },
    /** The fields of each request for an action, in the order of sending. */
    sent: (action: string) => requests.filter((one) => one.action === action).map((one) => one.fields),
    requests,
    /** Addresses handed to the phone: numbers to dial, pages for its browser. */
    outside,
    /** Names of the pictures that were saved. */
    saved,
    readStorage: (key: string) => JSON.parse(records.get(key) ?? 'null'),
  }
}

/** The storage of one frame, so that tests side by side don't meet. */
function storageOf(records: Map<string, string>) {
  return {
    get length() {
      return records.size
    },
    key: (at: number) => [...records.keys()][at] ?? null,
    getItem: (key: string) => records.get(key) ?? null,
    setItem: (key: string, value: string) => void records.set(key, String(value)),
    removeItem: (key: string) => void records.delete(key),
  }
}
