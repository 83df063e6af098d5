// What the app uses, and the web views of phones from 2021 lack: Chromium 88 and Safari 15.0 are the oldest.

function add(to: object, missing: object) {
  for (const [name, value] of Object.entries(missing)) {
    // An existing function is kept. `defineProperty` leaves the new one non-enumerable, so
    // `for...in` over an array doesn't list it.
    if (!(name in to)) Object.defineProperty(to, name, { value, configurable: true, writable: true })
  }
}

add(Array.prototype, {
  at(this: unknown[], place: number) {
    return this[place < 0 ? this.length + place : place]
  },
  findLast(this: unknown[], fits: (one: unknown, at: number) => unknown) {
    return this[this.findLastIndex(fits)]
  },
  findLastIndex(this: unknown[], fits: (one: unknown, at: number) => unknown) {
    let at = this.length
    // `at--` tests the old value and then lowers it. With three items, the places 2, 1 and 0 are
    // tried, and without a match `at` ends as -1, for which `findLast` returns undefined.
    while (at-- && !fits(this[at], at));
    return at
  },
})
add(Object, { hasOwn: (record: object, key: PropertyKey) => Boolean(Object.getOwnPropertyDescriptor(record, key)) })
add(window, {
  reportError: (error: unknown) =>
    setTimeout(() => {
      // Thrown from a timer, the error reaches the window's `error` event without interrupting the
      // caller.
      throw error
    }),
})
add(AbortSignal, {
  timeout(ms: number) {
    const call = new AbortController()
    setTimeout(() => call.abort(), ms)
    return call.signal
  },
})

if (!('inert' in HTMLElement.prototype)) {
  const leave = () => document.activeElement?.closest('[inert]') && (document.activeElement as HTMLElement).blur()
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    set(this: HTMLElement, on: boolean) {
      this.toggleAttribute('inert', on)
      // Null removes the attribute again.
      this.ariaHidden = on ? 'true' : null
      leave()
    },
  })
  // This catches focus that enters a panel after it became inert.
  addEventListener('focusin', leave)
  document.head.insertAdjacentHTML('beforeend', '<style>[inert], [inert] * { pointer-events: none !important }</style>')
}
