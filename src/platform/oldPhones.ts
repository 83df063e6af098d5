// Adds functions that the app or its libraries need, and that browsers of 2021 lack. The oldest supported versions are
// Chromium 88 and Safari 15.0.
export {}

interface Later<T> {
  at(place: number): T | undefined
  findLast(fits: (one: T, at: number) => unknown): T | undefined
  findLastIndex(fits: (one: T, at: number) => unknown): number
}
declare global {
  interface Array<T> extends Later<T> {}
  interface ReadonlyArray<T> extends Later<T> {}
  interface ObjectConstructor {
    hasOwn(record: object, key: PropertyKey): boolean
  }
  function reportError(error: unknown): void
}

function add(to: object, missing: object) {
  for (const [name, value] of Object.entries(missing)) {
    if (!(name in to)) Object.defineProperty(to, name, { value, configurable: true, writable: true })
  }
}

const later: Later<unknown> & ThisType<unknown[]> = {
  at(place) {
    return this[place < 0 ? this.length + place : place]
  },
  findLast(fits) {
    return this[this.findLastIndex(fits)]
  },
  findLastIndex(fits) {
    let at = this.length
    while (at-- && !fits(this[at], at));
    return at
  },
}
add(Array.prototype, later)
add(Object, { hasOwn: (record: object, key: PropertyKey) => Boolean(Object.getOwnPropertyDescriptor(record, key)) })
add(window, {
  requestIdleCallback: (run: () => void) => setTimeout(run, 200),
  reportError(error: unknown) {
    setTimeout(() => {
      throw error
    })
  },
})

// Replaces `inert`: nothing in a closed panel or a covered page can be tapped, read out or focused.
if (!('inert' in HTMLElement.prototype)) {
  const leave = () => {
    const field = document.activeElement as HTMLElement | null
    if (field?.closest('[inert]')) field.blur()
  }
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    set(this: HTMLElement, on: boolean) {
      this.toggleAttribute('inert', on)
      this.ariaHidden = String(on)
      leave()
    },
  })
  addEventListener('focusin', leave)
  document.head.insertAdjacentHTML('beforeend', '<style>[inert], [inert] * { pointer-events: none !important }</style>')
}
