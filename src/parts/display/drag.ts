import { ref } from 'vue'

interface Moves {
  /** Called when the user touches the element. */
  grab?(element: HTMLElement): void
  /** Called during a drag, with the distance from the start in px. */
  follow(right: number, down: number): void
  /** Called when the user releases the element, even after a tap. */
  drop?(): void
}

/** Makes an element with `v-bind="handle"` draggable by finger or mouse. A tap still causes a click, a drag doesn't. */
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
    // Cancel the touch event. Otherwise the browser treats a quick move as scrolling and ignores the next tap.
    onTouchmove: (event: TouchEvent) => event.preventDefault(),
    // Stop the click that browsers send after a drag with the mouse.
    onClickCapture(event: Event) {
      if (dragged) event.stopImmediatePropagation()
      dragged = false
    },
  }
  return { dragging, handle }
}
