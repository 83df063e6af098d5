/** How long after a tap a hurried second one may follow, in ms. */
const hurry = 700
/** How long an element that has newly come under the finger takes no tap, in ms. */
const pause = 500
/** A phone that was busy hands over the taps of that time late, after timers that were due: so these leave time for them, in ms. */
const grace = 100

/**
 * The button, link, field or row that an element belongs to, which is tapped as a whole; else the element itself. A filter's column
 * of entries counts as a whole, too: a new one brings all of them near the finger.
 */
const thingOf = (target: Element | null) =>
  target?.closest('label, [role=listbox], .entries') ?? target?.closest('button, a, input, textarea, .row') ?? target

/** The text and state of a tapped element, without digits, since amounts and running times may change. */
function wordsOf(thing: Element | null) {
  // An element that nobody taps may hold a list of 400 rows, whose text takes long to read.
  if (!thing?.matches('label, [role=listbox], button, a, .row')) return ''
  const { ariaLabel, ariaPressed, ariaChecked, ariaExpanded, textContent } = thing
  return [ariaLabel, ariaPressed, ariaChecked, ariaExpanded, textContent].join().replace(/[\d\s.:]+/g, '')
}

/**
 * People tap twice when nothing seems to happen, and the second tap would hit what the first has brought up: a question, a page,
 * the next row. So what has newly come under the finger right after a tap takes none for half a second. Everything else can be
 * tapped at once, its neighbours first, and tools that test whether something can be hit wait by themselves.
 */
export function ignoreHurriedTaps() {
  let last: { x: number; y: number; thing: Element | null; words: string } | undefined
  let pausing: Element | null = null
  /** When the first pause since the last tap that counted has begun, in ms. */
  let since = 0
  let hurries: ReturnType<typeof setTimeout>
  let pauses: ReturnType<typeof setTimeout>
  const observer = new MutationObserver(look)
  const forget = () => {
    last = undefined
  }

  function mark(thing: Element | null) {
    pausing?.removeAttribute('data-pausing')
    pausing = thing
    pausing?.setAttribute('data-pausing', '')
    // The observer isn't told of this attribute.
    observer.takeRecords()
  }
  function rest(thing: Element | null) {
    since ||= Date.now()
    mark(thing)
    clearTimeout(pauses)
    pauses = setTimeout(() => {
      pauses = setTimeout(mark, grace, null)
    }, pause - grace)
  }
  /** The element at a point, even while it pauses: the one that shows through it then is nothing new. */
  function thingAt(x: number, y: number) {
    const thing = pausing
    mark(null)
    const found = thingOf(document.elementFromPoint(x, y))
    mark(thing)
    return found
  }

  function look() {
    if (!last) return
    const { x, y, thing: before, words } = last
    const thing = thingAt(x, y)
    // Two taps on "返回" mean two pages. After a deletion the next row may look the same as the deleted one, so it counts as new.
    const isSame = thing === before || thing?.ariaLabel === '返回'
    if (isSame && wordsOf(thing) === words && !words.includes('删除')) return
    last = { x, y, thing, words: wordsOf(thing) }
    rest(thing)
  }

  function heed({ clientX: x, clientY: y, target }: MouseEvent) {
    const thing = thingOf(target as Element)
    last = { x, y, thing, words: wordsOf(thing) }
    since = 0
    clearTimeout(hurries)
    hurries = setTimeout(() => {
      hurries = setTimeout(forget, grace)
    }, hurry - grace)
  }
  const on = <E extends keyof WindowEventMap>(type: E, handler: (event: WindowEventMap[E]) => unknown) =>
    addEventListener(type, handler, { capture: true, passive: type !== 'click' })
  on('click', (event) => {
    // Clicks by keys and screen readers have no position on the screen, and always count.
    if (!event.detail) return
    // A page or sheet that slides in comes under the finger without a change of the document.
    if ((event.target as Element).closest('[class*="enter-active"]')) look()
    const { clientX: x, clientY: y } = event
    // The second tap of a finger lands a few pixels beside the first, and may hit a neighbour of what pauses.
    const isAgain = last && last.thing === pausing && Math.hypot(x - last.x, y - last.y) < 16
    if (!pausing || !(isAgain || thingAt(x, y) === pausing)) return heed(event)
    // Only early taps prolong the pause: it ends within a second, however often somebody taps.
    if (Date.now() - since < pause) rest(pausing)
    // The click may have gone through the pausing element to one below it.
    event.preventDefault()
    event.stopImmediatePropagation()
  })
  // A button that is disabled during its request gets no click, only `pointerdown`.
  on('pointerdown', (event) => thingOf(event.target as Element)?.matches(':disabled') && heed(event))
  observer.observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true })
  // The text of a box is the same once it is ticked, so the observer sees nothing new.
  on('change', ({ target }) => last?.thing === thingOf(target as Element) && rest(last.thing))
  // A row of tabs scrolls the chosen one to its middle, which brings another under the finger.
  on('scroll', look)
  on('pointercancel', forget)
  on('wheel', forget)
}

/** Marks at once what a finger is on, for the style sheets: `:active` comes after the work of a quick tap. */
export function markPressed() {
  let touched: Element | null = null
  const lift = () => {
    touched?.removeAttribute('data-touched')
    // Else it would keep its page in memory after that has closed.
    touched = null
  }
  addEventListener('pointerdown', ({ target }) => {
    lift()
    touched = (target as Element).closest('button:enabled, a')
    touched?.setAttribute('data-touched', '')
  })
  addEventListener('pointercancel', lift)
  addEventListener('pointerup', () => setTimeout(lift, 100))
}
