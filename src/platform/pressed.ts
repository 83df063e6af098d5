/** What a press dims: a title that is tapped all over its card stands for the card. */
function pressedBy(target: Element) {
  const thing = target.closest<HTMLElement>('button:enabled, a, label')
  if (!thing || (thing instanceof HTMLLabelElement && !/radio|checkbox/.test(`${thing.control?.getAttribute('type')}`)))
    return
  const spreads = ['::before', '::after'].some((part) => getComputedStyle(thing, part).position === 'absolute')
  return spreads && getComputedStyle(thing).position === 'static' ? thing.offsetParent : thing
}

/**
 * Whatever can be tapped answers the finger at once. `:active` would come after the work of a quick tap, which takes long on
 * slow phones; this has begun by then, and goes on beside that work.
 */
export function showPresses() {
  let press: Animation | undefined
  let [x, y] = [0, 0]
  function release() {
    const ended = press
    press = undefined
    // Where there is something to do, it has begun to show by then.
    if (ended) setTimeout(() => ended.cancel(), 100)
  }
  addEventListener('pointerdown', ({ target, clientX, clientY }) => {
    release()
    ;[x, y] = [clientX, clientY]
    press = pressedBy(target as Element)?.animate({ opacity: [0.75, 0.5] }, { duration: 80, fill: 'forwards' })
  })
  // It drags something, or thinks better of it.
  addEventListener('pointermove', ({ clientX, clientY }) => Math.hypot(clientX - x, clientY - y) > 10 && release())
  addEventListener('pointerup', release)
  addEventListener('pointercancel', release)
}
