import { withGlobal } from '@sinonjs/fake-timers'
import { onTestFinished } from 'vitest'
import { createCity } from '../demo/areas.ts'
import type { City } from '../demo/city/city.ts'
import { regionTree } from '../demo/city/regions.ts'
import { getActionQuery, handleRequest } from '../demo/handleRequest.ts'
import { drawQrCode } from '../demo/pictures/codes.ts'
import { createPreferencesPlugin, makePhone, type Plugins } from './phone.ts'

interface Options {
  /** True: nobody is signed in. By default, the city's first member is signed in. */
  guest?: boolean
  /**
   * Stored records of an earlier run. The agent and the regions are stored by default. null removes them, as on a first
   * launch.
   */
  storage?: Record<string, unknown>
  /** The GPS position of the device. If undefined, the app has no permission to read it. */
  position?: { lat: number; lng: number }
  /** The native plugins of an Android phone. If undefined, the app runs in a browser. */
  phone?: Plugins
}

/** The part of the browser's Navigation API that the app uses. */
interface Navigation {
  traverseTo(key: string): { committed: Promise<unknown> }
}

export const onePixelPng = Uint8Array.from(
  atob('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR4nGNoAAAAggCBd81ytgAAAABJRU5ErkJggg=='),
  (sign) => sign.charCodeAt(0),
)

export const createQrCodeFile = (text: string) => new File([drawQrCode(text)], 'code.svg', { type: 'image/svg+xml' })

/**
 * Opens the app in an iframe, with its own stand-in city. The clock stands still, and `pass` advances it. Without
 * `url`, the app opens its start page.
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
  /** For `loseEverySecondResponse`: whether the next response is lost. */
  let loses: boolean | undefined
  let chosen: (string | File)[] = []
  let pending = 0
  /** The number of scripts and pictures that the page is loading. A reload starts a new count. */
  let loads = { pending: 0 }
  /** An exception in the stand-in city. The app treats it as a lost response, so the test must report it. */
  let fault: Error | undefined
  /** The app has started a move in the browser history that isn't finished yet. */
  let moving = false
  let clock!: ReturnType<ReturnType<typeof withGlobal>['install']>
  let tell!: ReturnType<typeof makePhone>

  /** A delayed response doesn't count as pending. Otherwise `settle` would wait for it forever. */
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
        // Start at a full second, so that displayed times stay the same for a whole second.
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
            // An exception in a scripted reply is intended: it simulates a lost response.
            if (!city.replies.has(action)) fault ??= error
            throw error
          })
          if (!reply) return await fetch(request)
          // Read the body now. Otherwise the app would seem idle while it reads the body.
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
  // The app may reload itself.
  frame.addEventListener('load', () => {
    body = frame.contentDocument!.body
  })

  /** Waits until the app is idle, which means that only the clock or the user can change it. */
  async function settle() {
    const waits = () => pending + loads.pending > 0
    const busy = () =>
      waits() || body.querySelector('[class*="enter-from"], [class*="leave-active"], .page[aria-busy=true]')
    for (let quiet = 0, tries = 0; quiet < 6 && (waits() || tries < 200); quiet = busy() ? 0 : quiet + 1, tries++) {
      // Don't advance the clock during a slow response, because a toast would disappear too early.
      if (!waits()) clock.tick(5)
      await new Promise((done) => setTimeout(done))
    }
  }

  const nextMove = () => new Promise((done) => frame.contentWindow!.addEventListener('popstate', done, { once: true }))

  /** Waits until the browser history matches the open pages. The app updates the history with a delay. */
  async function historyAgrees() {
    const there = () =>
      !moving && frame.contentWindow!.history.state?.urls?.length === body.querySelectorAll('.page-body').length
    for (let tries = 0; tries < 500 && !there(); tries++) await new Promise((done) => setTimeout(done, 10))
  }

  /** Waits until `find` returns a result. If it never does, the error contains the text on the screen. */
  async function until<T>(what: string, find: () => T | undefined | false): Promise<T> {
    for (let tries = 0; tries < 200; tries++) {
      if (fault) throw fault
      const found = find()
      if (found) return found
      // Some tasks of the browser take real time, such as creating a picture. Wait for them without advancing the
      // clock.
      if (tries < 100) await settle()
      else await new Promise((done) => setTimeout(done, 50))
    }
    throw new Error(`${what} is not there. The screen says:\n${body.innerText}`)
  }

  /** Returns the innermost elements with this name that a finger can reach. `within` is a text in the same row. */
  function reachable(name: string, within = '') {
    const all = [...body.querySelectorAll<HTMLElement>('*')]
    const word = name.split(/\s/)[0]
    const named = all.filter(
      (element) =>
        [element.getAttribute('aria-label'), element.getAttribute('placeholder'), element.getAttribute('alt')].includes(
          name,
        ) ||
        // `innerText` is slow, so check `textContent` first.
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
        // Other elements may cover the middle, as a popup covers its mask. So try a corner and the left edge, too.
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
    // A button with `pointer-events: none` can't be tapped. This can be permanent, or last until the rows around it
    // stop moving.
    const isDead = (element: HTMLElement) => {
      const button = element.closest('button')
      return button && getComputedStyle(button).pointerEvents === 'none'
    }
    return found.some(isDead) ? [] : found
  }

  async function click(element: HTMLElement) {
    // Vue ignores a click in the same millisecond in which the element was rendered. The clock stands still, so advance
    // it.
    clock.tick(1)
    element.click()
    await settle()
    await historyAgrees()
  }

  /**
   * Taps the only element with this name. If several rows have such an element, `within` is a text in the right row.
   */
  async function tap(name: string, within?: string) {
    const found = await until(`"${name}" to tap`, () => {
      const all = reachable(name, within)
      return all.length > 0 && all
    })
    // Prefer buttons, links and fields. A heading can have the same text as a button, and a mask the same name as the
    // close button.
    const buttons = found.filter(
      (one) => one.closest('button, a, input, [role]:not([role=dialog])') && !one.matches('.van-overlay'),
    )
    const [element, ...others] = buttons.length ? buttons : found
    if (others.length) throw new Error(`"${name}" could be one of ${others.length + 1}: say what stands in its row`)
    element.scrollIntoView({ block: 'nearest' })
    await click(element)
  }

  async function tapLast(name: string, within?: string) {
    const element = await until(`"${name}" to tap`, () => reachable(name, within).at(-1))
    await click(element)
  }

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
    text: () => body.innerText,
    /** Returns the address in the browser, after the app has updated the history. */
    async address() {
      await historyAgrees()
      return frame.contentWindow!.location.hash.slice(2)
    },
    /** Returns the addresses of all open pages, after the app has updated the history. */
    async addresses(): Promise<string[]> {
      await historyAgrees()
      return frame.contentWindow!.history.state.urls
    },
    title: () => body.querySelector<HTMLElement>('.page:not(.covered) .bar-title')?.innerText,
    /** Waits until the text is on the screen. */
    see: (text: string) => until(`"${text}"`, () => body.innerText.includes(text)),
    tap,
    tapLast,
    /**
     * Taps an element that opens the phone's file picker, and selects files. A string stands for a small picture with
     * this file name. Without files, the picker is cancelled. `within` is a text in the same row.
     */
    async choose(name: string | [name: string, within: string], ...files: (string | File)[]) {
      chosen = files
      const [opener, within] = [name].flat()
      await tapLast(opener, within)
    },
    /** Fills in a field, and leaves it. */
    type,
    async search(name: string, text: string) {
      const field = await type(name, text)
      field.form!.requestSubmit()
      await settle()
    },
    getFieldValue: (name: string) => fieldOf(name)?.value,
    /** Swipes from the middle of an element. `right` and `down` are the distance in px. */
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
    /** Drags an element with the mouse. `right` and `down` are the distance in px. */
    async drag(name: string, right: number, down: number) {
      const element = await until(`"${name}" to drag`, () => reachable(name).at(-1))
      const { left, top } = element.getBoundingClientRect()
      // `setPointerCapture` fails for simulated pointers.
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
    /** Signs out the current member, and signs in another one with the same token. */
    switchMember(mid: number) {
      const [one, other] = [city.members.find(({ token }) => token)!, city.member(mid)]
      other.token = one.token
      if (one !== other) one.token = undefined
      return other
    },
    /** Advances the clock of the app and the city by `ms`. */
    pass,
    /** Waits until the app has sent the last retry of a lost request. */
    async passAllRetries() {
      for (const pause of [500, 1500]) await pass(pause)
    },
    /** The city handles the next request for an action, but the response is lost. */
    loseResponse: (action: string) => void lost.add(action),
    /**
     * The city handles the next request for an action, but the response arrives only when the returned function is
     * called.
     */
    holdResponse(action: string) {
      let arrive!: () => void
      held.set(action, new Promise((done) => (arrive = done)))
      return arrive
    },
    /**
     * The city handles all requests, but every second response is lost. `next` tells whether the next one is lost.
     * Without `next`, all responses arrive again.
     */
    loseEverySecondResponse(next?: boolean) {
      loses = next
    },
    /** Emits an event of a native plugin. */
    emitPluginEvent: (event: string) => tell(event),
    /** Switches to another app and back. */
    async leaveAndReturn() {
      for (const value of ['hidden', 'visible']) {
        Object.defineProperty(frame.contentDocument, 'visibilityState', { value, configurable: true })
        frame.contentDocument!.dispatchEvent(new Event('visibilitychange'))
      }
      await settle()
    },
    /** Opens an address, as if the user had typed it into the browser. */
    async visit(url: string) {
      await historyAgrees()
      const { location } = frame.contentWindow!
      const [moved, before] = [nextMove(), location.href]
      location.hash = `#/${url}`
      // Opening the current address again triggers no event.
      if (location.href !== before) await moved
      await settle()
    },
    async goBack(entries = 1) {
      const moved = nextMove()
      frame.contentWindow!.history.go(-entries)
      await moved
      // If going back only closes a popup, the app moves forward again.
      await historyAgrees()
      await settle()
    },
    async reload() {
      frame.contentWindow!.location.reload()
      await loaded()
      await settle()
    },
    /** Returns the fields of all requests for an action, in the order of sending. */
    sent: (action: string) => requests.filter((one) => one.action === action).map((one) => one.fields),
    requests,
    /** Addresses that the app has opened outside: phone numbers and web pages. */
    outside,
    /** File names of saved pictures. */
    saved,
    readStorage: (key: string) => JSON.parse(records.get(key) ?? 'null'),
  }
}

/** Each frame has its own storage, so parallel tests don't affect each other. */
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
