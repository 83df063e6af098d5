/** A second tap counts as hurried within this time, in ms. */
const hurry = 700
/** How long an element that has just appeared under the finger ignores taps, in ms. */
const pause = 500
/**
 * A busy phone delivers taps late, even after timers that are due. So the timers leave this extra time for them, in ms.
 */
const grace = 100

/**
 * Returns the button, link, field or row that contains an element, otherwise the element itself. The entries of a
 * filter column count as one element, because a new column changes all of them.
 */
const thingOf = (target: Element | null) =>
  target?.closest('label, [role=listbox], .entries') ?? target?.closest('button, a, input, textarea, .row') ?? target

/** Returns the text and state of an element, without digits, because amounts and countdowns may change. */
function wordsOf(thing: Element | null) {
  // Other elements may contain a list of 400 rows, whose text takes long to read.
  if (!thing?.matches('label, [role=listbox], button, a, .row')) return ''
  const { ariaLabel, ariaPressed, ariaChecked, ariaExpanded, textContent } = thing
  return [ariaLabel, ariaPressed, ariaChecked, ariaExpanded, textContent].join().replace(/[\d\s.:]+/g, '')
}

/**
 * People tap twice if nothing seems to happen. The second tap could hit something that the first one has opened, such
 * as a dialog, a page or the next row. So an element that appears under the finger right after a tap ignores taps for
 * half a second. All other elements can be tapped at once.
 */
export function ignoreHurriedTaps() {
  let last: { x: number; y: number; thing: Element | null; words: string } | undefined
  let pausing: Element | null = null
  /** When the current pause began, in ms. If the pause is prolonged, this time stays the same. */
  let since = 0
  let hurries: ReturnType<typeof setTimeout>
  let pauses: ReturnType<typeof setTimeout>
  /** Whether the document has changed since the last `look`. */
  let changed = false
  const observer = new MutationObserver(lookAfterFrame)
  const forget = () => {
    lookIfChanged()
    last = undefined
  }

  function mark(thing: Element | null) {
    pausing?.removeAttribute('data-pausing')
    pausing = thing
    // `looks.css` has no rule for other elements. If `#app` had this attribute, the browser would restyle all pages.
    if (pausing?.matches('label, button, a, input, textarea, [role=listbox], .entries'))
      pausing.setAttribute('data-pausing', '')
    // Discard the observer's record of this attribute change, which would call `look` again.
    observer.takeRecords()
  }
  function pauseElement(thing: Element | null) {
    since ||= Date.now()
    mark(thing)
    clearTimeout(pauses)
    pauses = setTimeout(() => {
      pauses = setTimeout(mark, grace, null)
    }, pause - grace)
  }
  /**
   * Returns the element at a point. A pausing element is enabled for a moment, because otherwise the element behind it
   * would be returned.
   */
  function thingAt(x: number, y: number) {
    const thing = pausing
    mark(null)
    const found = thingOf(document.elementFromPoint(x, y))
    mark(thing)
    return found
  }

  /**
   * Calls `look` after the next frame. `look` needs the layout, which the browser has calculated by then. Earlier calls
   * would make it calculate the layout several times per frame.
   */
  function lookAfterFrame() {
    if (!last || changed) return
    changed = true
    requestAnimationFrame(() => setTimeout(lookIfChanged))
  }
  function lookIfChanged() {
    if (changed) look()
  }
  function look() {
    changed = false
    if (!last) return
    const { x, y, thing: before, words } = last
    const thing = thingAt(x, y)
    // Two taps on 返回 (back) are meant for two pages. After a deletion, the next row may look the same as the deleted
    // one, so it counts as new.
    const isSame = thing === before || thing?.ariaLabel === '返回'
    if (isSame && wordsOf(thing) === words && !words.includes('删除')) return
    last = { x, y, thing, words: wordsOf(thing) }
    pauseElement(thing)
  }

  function rememberTap({ clientX: x, clientY: y, target }: MouseEvent) {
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
    // Clicks by keyboard or screen reader have no position on the screen, and always count.
    if (!event.detail) return
    // A page or sheet that slides in can reach the finger without a change of the document, so the observer doesn't
    // notice it.
    if (changed || (event.target as Element).closest('[class*="enter-active"]')) look()
    const { clientX: x, clientY: y } = event
    // The second tap may land a few pixels beside the first one, on a neighbour of the pausing element.
    const isAgain = last && last.thing === pausing && Math.hypot(x - last.x, y - last.y) < 16
    if (!pausing || !(isAgain || thingAt(x, y) === pausing)) return rememberTap(event)
    // Only taps in the first half second prolong the pause, so it ends within a second, however often the user taps.
    if (Date.now() - since < pause) pauseElement(pausing)
    // The click may have hit an element below the pausing one, so it is cancelled.
    event.preventDefault()
    event.stopImmediatePropagation()
  })
  // A button that is disabled during its request receives `pointerdown`, but no click.
  on('pointerdown', (event) => {
    // An outstanding `look` comes first, because `rememberTap` replaces `last`.
    lookIfChanged()
    if (thingOf(event.target as Element)?.matches(':disabled')) rememberTap(event)
  })
  observer.observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true })
  // Ticking a checkbox doesn't change its text, so the observer doesn't notice it.
  on('change', ({ target }) => last?.thing === thingOf(target as Element) && pauseElement(last.thing))
  // A row of tabs scrolls the selected tab to the middle, which moves another tab under the finger.
  on('scroll', lookAfterFrame)
  on('pointercancel', forget)
  on('wheel', forget)
}

/** Marks the pressed element for the style sheets. On a quick tap, browsers apply `:active` too late. */
export function markPressed() {
  let touched: Element | null = null
  const lift = () => {
    touched?.removeAttribute('data-touched')
    // Don't keep a closed page in memory.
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
