/** Animates a ball from the tapped button to the cart at the bottom of the page. */
export function flyToCart(from: Element) {
  const target = from.closest('.page')?.querySelector('[data-cart]')
  if (!target || matchMedia('(prefers-reduced-motion: reduce)').matches) return
  const frame = document.body.getBoundingClientRect()
  const middle = (element: Element) => {
    const { left, top, width, height } = element.getBoundingClientRect()
    return [left + width / 2 - frame.left - 8, top + height / 2 - frame.top - 8]
  }
  const [[x, y], [toX, toY]] = [middle(from), middle(target)]
  const ball = document.createElement('i')
  ball.style.cssText =
    'position: fixed; top: 0; left: 0; z-index: 200; width: 16px; height: 16px; background: var(--accent); border-radius: 50%; pointer-events: none'
  document.body.append(ball)
  // Like a thrown ball: constant speed sideways, growing speed downwards.
  ball.animate([{ left: `${x}px` }, { left: `${toX}px` }], 450)
  const fall = [{ transform: `translateY(${y}px)` }, { transform: `translateY(${toY}px)` }]
  ball.animate(fall, { duration: 450, easing: 'cubic-bezier(.5, -.4, 1, 1)' }).onfinish = () => ball.remove()
}
