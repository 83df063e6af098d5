/** For browsers without `field-sizing`. */
export function autoGrowFields() {
  const { get, set } = Object.getOwnPropertyDescriptor(HTMLTextAreaElement.prototype, 'value')!

  function grow(field: HTMLTextAreaElement) {
    if (!field.offsetWidth) return
    // Measure a copy of the field. If the field itself shrank for a moment, the page would jump.
    const twin = field.cloneNode() as HTMLTextAreaElement
    twin.style.cssText += `position: absolute; visibility: hidden; width: ${field.offsetWidth}px; height: 0; min-height: 0`
    set!.call(twin, field.value || field.placeholder)
    field.after(twin)
    field.style.height = `${twin.scrollHeight}px`
    twin.remove()
  }

  Object.defineProperty(HTMLTextAreaElement.prototype, 'value', {
    configurable: true,
    get,
    set(text) {
      set!.call(this, text)
      grow(this)
    },
  })
  addEventListener('input', ({ target }) => target instanceof HTMLTextAreaElement && grow(target))
  // In a narrower window the same text needs more lines.
  addEventListener('resize', () => document.querySelectorAll('textarea').forEach(grow))
}
