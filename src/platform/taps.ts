/**
 * A tap goes to what its person saw there. People tap twice when nothing seems to happen, and the second tap would hit what
 * the first has brought up: one that follows another closely, in time and place, counts only on what stood there already, with
 * the same words. Nor does one that hits what is still coming, has just moved under the finger, or is leaving, such as a page
 * that another slides over. Keys and screen readers choose what they press, so that theirs count.
 */
interface Tap {
  time: number
  x: number
  y: number
  thing: Element | null
  /** What stood there and right beside it as the finger came down, with its words. */
  seen: Map<Element, string>
  /** The one that it follows closely. */
  after?: Tap
}

/** The last tap, and the one whose finger came down last. */
let last: Tap | undefined
let finger: Tap | undefined
/** What the finger is on shows it at once: `:active` comes after the work of a quick tap, which takes long on slow phones. */
let press: Animation | undefined

/** What covers the page while somebody waits is hit, too. A label and its field are one, and so is a wheel. */
const thingOf = (target: Element) =>
  target.closest('label, [role=listbox]') ??
  target.closest('button, a, input, textarea, [tabindex="0"], .prompt-mask, .van-overlay')
/** Whether it is pressed or open counts as one of them. Amounts may change, and times that run. */
const wordsOf = (thing: Element) =>
  `${thing.ariaLabel} ${thing.ariaPressed} ${thing.ariaExpanded} ${thing.textContent}`.replace(/[\d\s.:]+/g, '')
/** As far as a finger strays that means the same place, in px. */
const stray = 20
const isNear = (one: Tap, { clientX, clientY }: MouseEvent) => Math.hypot(one.x - clientX, one.y - clientY) < stray

function seenAround({ clientX, clientY, target }: MouseEvent) {
  // As few as will do: each takes long on a long page.
  const ways = [-0.9 * stray, 0.9 * stray]
  const there = ways.flatMap((far) => [
    document.elementFromPoint(clientX + far, clientY),
    document.elementFromPoint(clientX, clientY + far),
  ])
  const things = [target as Element, ...there].flatMap((one) => (one && thingOf(one)) ?? [])
  return new Map([...new Set(things)].map((thing) => [thing, wordsOf(thing)]))
}

/** Whoever goes back twice means two pages. */
const goesBack = (thing: Element | null) => thing?.ariaLabel === '返回'
const hasSeen = ({ thing, seen }: Tap, now: Element) =>
  seen.get(now) === wordsOf(now) || (goesBack(thing) && goesBack(now))
/** Where something was deleted, the next one has moved up, and may look the same. */
const deletes = ({ thing, seen }: Tap) => thing && seen.get(thing)!.includes('删除')

/** What the engine has moved lately, where it tells. */
let shifts: LayoutShift[] = []
interface LayoutShift extends PerformanceEntry {
  sources: { node: Node | null; previousRect: DOMRect; currentRect: DOMRect }[]
}

/** When something came onto the screen. */
const came = new WeakMap<Node, number>()
const cameAfter = (time: number, thing: Element | null): boolean =>
  thing !== null && (came.get(thing)! > time || cameAfter(time, thing.parentElement))

/** What stays in its place on the screen, whatever the page around it does. */
function fixedAround(thing: Element | null): Element | undefined {
  if (thing) return getComputedStyle(thing).position === 'fixed' ? thing : fixedAround(thing.parentElement)
}

/** Whether something else was seen there 0.2 s ago, above, below or beneath. What only grows to the side moves nothing. */
function hasMoved({ time, y, thing }: Tap) {
  if (cameAfter(time - 200, thing)) return true
  const box = thing!.getBoundingClientRect()
  const frame = fixedAround(thing) ?? document
  return shifts.some(
    ({ startTime, sources }) =>
      startTime > time - 200 &&
      sources.some(({ node, previousRect: before, currentRect: now }) => {
        const seen = y + now.top - before.top
        return frame.contains(node) && node?.contains(thing) && (seen < box.top || seen > box.bottom)
      }),
  )
}

function counts(target: Element, tap?: Tap) {
  if (target.closest('.covered, [class*="leave-active"]')) return false
  const thing = thingOf(target)
  if (!tap) return true
  if (!thing) return !tap.after
  if (target.closest('[class*="enter-active"]')) return false
  if (tap.thing && (!hasSeen(tap, thing) || hasMoved(tap))) return false
  return !tap.after || (hasSeen(tap.after, thing) && !deletes(tap.after))
}

export function heedTaps() {
  const on = <E extends keyof WindowEventMap>(type: E, heed: (event: WindowEventMap[E]) => void) =>
    addEventListener(type, heed, true)

  on('pointerdown', (event) => {
    const { timeStamp: time, clientX: x, clientY: y, target } = event
    const after = last && time - last.time < 700 && isNear(last, event) ? last : undefined
    finger = { time, x, y, thing: thingOf(target as Element), seen: seenAround(event), after }
    press = (target as Element).closest('button:enabled, a')?.animate({ opacity: [0.5, 0.5] }, 250)
  })
  // What is greyed out hears no click.
  on('pointerup', () => {
    if (finger?.thing?.matches(':disabled')) last = finger
  })
  // It scrolls, and the next click may be a reader's.
  on('pointercancel', () => {
    finger = undefined
    press?.cancel()
  })
  on('click', (event) => {
    // Only of a finger or a mouse it says how often.
    const tap = event.detail ? finger : undefined
    finger = undefined
    if (counts(event.target as Element, tap)) {
      if (tap?.thing) last = tap
      return
    }
    // The next one is measured by what was seen before this, until there is a pause: whoever hammers on has seen nothing yet.
    last = tap?.after && { ...tap.after, time: tap.time - 300 }
    event.preventDefault()
    event.stopImmediatePropagation()
  })
  new MutationObserver((changes) => {
    const now = performance.now()
    for (const { addedNodes } of changes) for (const node of addedNodes) came.set(node, now)
  }).observe(document.body, { childList: true, subtree: true })
  if (PerformanceObserver.supportedEntryTypes?.includes('layout-shift')) {
    new PerformanceObserver((list) => {
      const lately = performance.now() - 500
      shifts = [...shifts, ...(list.getEntries() as LayoutShift[])].filter(({ startTime }) => startTime > lately)
    }).observe({ type: 'layout-shift' })
  }
}
