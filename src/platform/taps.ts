/** How long after a tap a hurried second one may follow, and how long the shield lies then, in ms. */
const hurry = 700
const shielded = 500

const thingOf = (target: Element | null) =>
  target?.closest('label, [role=listbox]') ?? target?.closest('button, a, input, textarea, [tabindex="0"]') ?? target

/** What something says that is tapped, and whether it is pressed or open. Amounts may change, and times that run. */
const wordsOf = (thing: Element | null) =>
  thing &&
  `${thing.ariaLabel} ${thing.ariaPressed} ${thing.ariaExpanded} ${thing.textContent}`.replace(/[\d\s.:]+/g, '')

/**
 * People tap twice when nothing seems to happen, and the second tap would hit what the first has brought up: a question, a page,
 * the next row. So where something else comes under the finger right after a tap, a small shield that nobody sees lies there for
 * half a second. Everything else can be tapped at once, and tools that test whether something can be hit wait by themselves.
 */
export function shieldTaps() {
  const shield = document.createElement('i')
  shield.style.cssText = 'position: absolute; z-index: 100000; height: 56px'
  let last: { x: number; y: number; thing: Element | null; words: string | null } | undefined
  let timer: ReturnType<typeof setTimeout>
  const forget = () => {
    last = undefined
  }
  function heed({ clientX: x, clientY: y, target }: MouseEvent) {
    const thing = thingOf(target as Element)
    last = { x, y, thing, words: wordsOf(thing) }
    clearTimeout(timer)
    timer = setTimeout(forget, hurry)
  }
  const on = <E extends 'click' | 'pointerdown'>(type: E, handler: (event: WindowEventMap[E]) => unknown) =>
    addEventListener(type, handler, true)
  on('click', (event) => {
    if (event.target === shield) event.stopImmediatePropagation()
    // The clicks of keys and screen readers have no place.
    else if (event.detail) heed(event)
  })
  // What is greyed out while its answer comes hears no click.
  on('pointerdown', (event) => thingOf(event.target as Element)?.matches(':disabled') && heed(event))

  new MutationObserver(() => {
    if (!last || shield.isConnected) return
    const { x, y, thing: before, words } = last
    const thing = thingOf(document.elementFromPoint(x, y))
    // Whoever goes back twice means two pages. Where something was deleted, the next one has moved up, and may look the same.
    const isSame = thing === before || thing?.ariaLabel === '返回'
    if (isSame && wordsOf(thing) === words && !words?.includes('删除')) return
    forget()
    // In what scrolls there, so that a finger still scrolls it; else beside the page, where no dialog makes it inert.
    const page = thing?.closest('.page-body')
    const { top = 0 } = page?.getBoundingClientRect() ?? {}
    // A page may still slide in, and takes the shield along: there that reaches from side to side.
    const [left, width] = page ? ['0', '100%'] : [`${x - 28}px`, '56px']
    Object.assign(shield.style, { left, width, top: `${y - 28 - top + (page?.scrollTop ?? 0)}px` })
    ;(page ?? document.documentElement).append(shield)
    setTimeout(() => shield.remove(), shielded)
  }).observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true })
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
