/** How long after a tap a hurried second one may follow, and how long what has come under the finger then pauses, in ms. */
const hurry = 700
const pause = 500

/** What is tapped as a whole; else the very element. */
const thingOf = (target: Element | null) =>
  target?.closest('label, [role=listbox]') ?? target?.closest('button, a, input, textarea, .row') ?? target

/** What something says that is tapped, and whether it is pressed, on or open. Amounts may change, and times that run. */
function wordsOf(thing: Element | null) {
  // Plain ground may hold a list of 400 rows.
  if (!thing?.matches('label, [role=listbox], button, a, .row')) return ''
  const { ariaLabel, ariaPressed, ariaChecked, ariaExpanded, textContent } = thing
  return [ariaLabel, ariaPressed, ariaChecked, ariaExpanded, textContent].join().replace(/[\d\s.:]+/g, '')
}

/**
 * People tap twice when nothing seems to happen, and the second tap would hit what the first has brought up: a question, a page,
 * the next row. So what has newly come under the finger right after a tap takes none for half a second. Everything else can be
 * tapped at once, its neighbours first, and tools that test whether something can be hit wait by themselves.
 */
export function pauseNewThings() {
  let last: { x: number; y: number; thing: Element | null; words: string } | undefined
  let pausing: Element | null = null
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
    // These changes are no news.
    observer.takeRecords()
  }
  function rest(thing: Element | null) {
    mark(thing)
    clearTimeout(pauses)
    pauses = setTimeout(mark, pause, null)
  }
  /** What lies there, also while it pauses: what shows through that is nothing new. */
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
    // Whoever goes back twice means two pages. Where something was deleted, the next one has moved up, and may look the same.
    const isSame = thing === before || thing?.ariaLabel === '返回'
    if (isSame && wordsOf(thing) === words && !words.includes('删除')) return
    last = { x, y, thing, words: wordsOf(thing) }
    rest(thing)
  }

  function heed({ clientX: x, clientY: y, target }: MouseEvent) {
    const thing = thingOf(target as Element)
    last = { x, y, thing, words: wordsOf(thing) }
    clearTimeout(hurries)
    hurries = setTimeout(forget, hurry)
  }
  const on = <E extends keyof WindowEventMap>(type: E, handler: (event: WindowEventMap[E]) => unknown) =>
    addEventListener(type, handler, { capture: true, passive: type !== 'click' })
  on('click', (event) => {
    // The clicks of keys and screen readers have no place.
    if (!event.detail) return
    // What slides in comes under the finger without a change.
    if ((event.target as Element).closest('[class*="enter-active"]')) look()
    const { clientX: x, clientY: y } = event
    // No finger comes down twice on the very same spot: its second tap may hit what lies beside.
    const isAgain = last && last.thing === pausing && Math.hypot(x - last.x, y - last.y) < 16
    if (!pausing || !(isAgain || thingAt(x, y) === pausing)) return heed(event)
    // It may have gone through to what lies below.
    event.preventDefault()
    event.stopImmediatePropagation()
  })
  // What is greyed out while its answer comes hears no click.
  on('pointerdown', (event) => thingOf(event.target as Element)?.matches(':disabled') && heed(event))
  observer.observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true })
  // A box that was ticked says the same as before.
  on('change', ({ target }) => last?.thing === thingOf(target as Element) && rest(last.thing))
  // A row of tabs moves the chosen one to its middle. Whoever scrolls by themselves sees what comes.
  on('scroll', look)
  on('pointercancel', forget)
  on('wheel', forget)
}

/** Marks at once what a finger is on, for the style sheets: `:active` comes after the work of a quick tap. */
export function markTouched() {
  let touched: Element | null = null
  const lift = () => touched?.removeAttribute('data-touched')
  addEventListener('pointerdown', ({ target }) => {
    lift()
    touched = (target as Element).closest('button:enabled, a')
    touched?.setAttribute('data-touched', '')
  })
  addEventListener('pointercancel', lift)
  addEventListener('pointerup', () => setTimeout(lift, 100))
}
