import type { VNode } from 'vue'

const optionIn = (target: EventTarget | null) => (target as Element).closest<HTMLElement>('[role=option]')

/** Describes each wheel to screen readers as a list with a selected option. The Tab key moves to this option. */
function describe({ el }: VNode) {
  for (const list of (el as Element).querySelectorAll('ul')) {
    list.setAttribute('role', 'listbox')
    for (const option of list.children) {
      const chosen = option.className.includes('selected')
      option.setAttribute('role', 'option')
      Object.assign(option, { ariaSelected: String(chosen), tabIndex: chosen ? 0 : -1 })
      if (chosen) list.ariaLabel = (option as HTMLElement).innerText
    }
  }
}

function turn(option: HTMLElement | null | undefined, event: Event, steps: number) {
  const next = (steps < 0 ? option?.previousElementSibling : option?.nextElementSibling) as
    | HTMLElement
    | null
    | undefined
  event.preventDefault()
  next?.click()
  return next
}

let wheeled = 0

/** For `v-bind` on a `Picker`. The arrow keys and the mouse wheel then turn its wheels. */
export const wheelControls = {
  onVnodeMounted: describe,
  onVnodeUpdated: describe,
  onKeydown(event: KeyboardEvent) {
    const option = optionIn(event.target)
    const steps = { ArrowUp: -1, ArrowDown: 1 }[event.key]
    if (option && steps) turn(option, event, steps)?.focus({ preventScroll: true })
    if (option && event.key === 'Enter') {
      // Prevent the default action: the key would also press the button that has opened the wheels, and open them
      // again.
      event.preventDefault()
      ;(event.currentTarget as Element).querySelector<HTMLElement>('.van-picker__confirm')?.click()
    }
  },
  onWheel(event: WheelEvent) {
    const list = (event.target as Element).closest('.van-picker-column')
    wheeled += event.deltaY
    if (Math.abs(wheeled) < 40) return event.preventDefault()
    turn(list?.querySelector<HTMLElement>('[aria-selected=true]'), event, wheeled)
    wheeled = 0
  },
}
