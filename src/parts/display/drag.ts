import { ref } from 'vue'

interface Moves {
  /** Somebody begins to hold the element. */
  grab?(element: HTMLElement): void
  /** How far the element has been moved since then, in px. */
  follow(right: number, down: number): void
  /** Somebody has let go of the element, perhaps after a mere tap. */
  drop?(): void
}

/**
 * Lets a finger or a mouse move an element that has `v-bind="handle"`. A tap still counts as a click, a drag doesn't.
 */
export function useDrag({ grab, follow, drop }: Moves) {
  const dragging = ref(false)
  let start: PointerEvent | undefined
  let dragged = false

  function letGo({ isPrimary }: PointerEvent) {
    if (!start || !isPrimary) return
    start = undefined
    dragging.value = false
    drop?.()
  }

  const handle = {
    style: { touchAction: 'none', userSelect: 'none' } as const,
    onPointerdown(event: PointerEvent) {
      if (!event.isPrimary || event.button > 0) return
      const element = event.currentTarget as HTMLElement
      element.setPointerCapture(event.pointerId)
      start = event
      dragged = false
      grab?.(element)
    },
    onPointermove({ isPrimary, clientX, clientY }: PointerEvent) {
      if (!start || !isPrimary) return
      const [right, down] = [clientX - start.clientX, clientY - start.clientY]
      if (Math.hypot(right, down) > 6) dragged = dragging.value = true
      if (dragging.value) follow(right, down)
    },
    onPointerup: letGo,
    onPointercancel: letGo,
    // Otherwise the browser would take a quick move for scrolling and swallow the next tap.
    onTouchmove: (event: TouchEvent) => event.preventDefault(),
    // With a mouse, browsers send a click after a drag, too.
    onClickCapture(event: Event) {
      if (dragged) event.stopImmediatePropagation()
      dragged = false
    },
  }
  return { dragging, handle }
}
