/** How long a hurried second tap may follow, and how long the shield lies, in ms. */
const hurry = 700
const shielded = 500

const thingOf = (target: Element | null) =>
  target?.closest('label, [role=listbox]') ?? target?.closest('button, a, input, textarea, [tabindex="0"]') ?? target

/** What something says that is tapped, and whether it is pressed or open. Amounts may change, and times that run. */
const wordsOf = (thing: Element | null) =>
  thing &&
  `${thing.ariaLabel} ${thing.ariaPressed} ${thing.ariaExpanded} ${thing.textContent}`.replace(/[\d\s.:]+/g, '')

/** Lies over the whole app, and waits there until it is needed. */
function overlay(style: Partial<CSSStyleDeclaration>) {
  const one = document.createElement('i')
  Object.assign(one.style, { position: 'fixed', zIndex: 100_000, ...style })
  return one
}

/**
 * People tap twice when nothing seems to happen, and the second tap would hit what the first has brought up: a question, a page,
 * the next row. So where something else comes under the finger right after a tap, a small shield that nobody sees lies there for
 * half a second. The browser itself knows what it covers: everything else can be tapped at once, and no click is swallowed.
 */
export function shieldTaps() {
  const shield = overlay({ width: '56px', height: '56px', margin: '-28px' })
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

/** Shows at once what a finger is on, by a shade over it: to change the thing itself would change what lies on top of its card. */
export function shadeTouched() {
  const shade = overlay({ background: 'rgb(0 0 0 / 8%)', pointerEvents: 'none' })
  const lift = () => shade.remove()
  addEventListener(
    'pointerdown',
    ({ target }) => {
      const thing = (target as Element).closest<HTMLElement>('button:enabled, a')
      if (!thing) return
      // What leads on from a whole card reaches as far as that.
      const reachesOut = getComputedStyle(thing, '::before').position === 'absolute'
      const isPlain = getComputedStyle(thing).position === 'static'
      const shown = (reachesOut && isPlain && thing.offsetParent) || thing
      const { left, top, width, height } = shown.getBoundingClientRect()
      const { borderRadius } = getComputedStyle(shown)
      Object.assign(shade.style, {
        left: `${left}px`,
        top: `${top}px`,
        width: `${width}px`,
        height: `${height}px`,
        borderRadius,
      })
      document.documentElement.append(shade)
    },
    true,
  )
  for (const type of ['pointerup', 'pointercancel']) addEventListener(type, () => setTimeout(lift, 100), true)
}
