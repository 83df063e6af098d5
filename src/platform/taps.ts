/** How long a hurried second tap may follow, and how long the shield lies, in ms. */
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
 * half a second. The browser itself knows what it covers: everything else can be tapped at once, and no click is swallowed.
 */
export function shieldTaps() {
  const shield = document.createElement('i')
  shield.style.cssText = 'position: fixed; z-index: 100000; width: 56px; height: 56px; margin: -28px'
  let last: { x: number; y: number; thing: Element | null; words: string | null } | undefined
  let timer: ReturnType<typeof setTimeout>
  function heed({ clientX: x, clientY: y, target }: MouseEvent) {
    const thing = thingOf(target as Element)
    last = { x, y, thing, words: wordsOf(thing) }
    clearTimeout(timer)
    timer = setTimeout(() => {
      last = undefined
    }, hurry)
  }
  // Keys and screen readers choose what they press: their clicks have no place.
  addEventListener('click', (event) => event.detail && event.target !== shield && heed(event), true)
  // What is greyed out while its answer comes hears no click.
  addEventListener(
    'pointerdown',
    (event) => thingOf(event.target as Element)?.matches(':disabled') && heed(event),
    true,
  )

  new MutationObserver(() => {
    if (!last || shield.isConnected) return
    const { x, y, thing: before, words } = last
    const thing = thingOf(document.elementFromPoint(x, y))
    // Whoever goes back twice means two pages. Where something was deleted, the next one has moved up, and may look the same.
    const isSame = thing === before || thing?.ariaLabel === '返回'
    if (isSame && wordsOf(thing) === words && !words?.includes('删除')) return
    Object.assign(shield.style, { left: `${x}px`, top: `${y}px` })
    // Beside the page, where no dialog makes it inert.
    document.documentElement.append(shield)
    setTimeout(() => shield.remove(), shielded)
  }).observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true })
}

/** Marks at once what a finger is on, for the style sheets: `:active` comes after the work of a quick tap. */
export function markTouched() {
  let touched: Element | null
  addEventListener(
    'pointerdown',
    ({ target }) => {
      touched = (target as Element).closest('button:enabled, a')
      touched?.setAttribute('data-touched', '')
    },
    true,
  )
  function lift() {
    const thing = touched
    setTimeout(() => thing?.removeAttribute('data-touched'), 100)
  }
  for (const type of ['pointerup', 'pointercancel']) addEventListener(type, lift, true)
}
