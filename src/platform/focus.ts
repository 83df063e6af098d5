import { nextTick, watch } from 'vue'
import { closeOverlay } from './history'
import { topPage } from './pageStack'
import { prompts } from './prompts'

/** The top page, or the dialog that was opened last over it. */
let front: HTMLElement | undefined
/** The open dialogs, in the order in which they opened. */
let dialogs: HTMLElement[] = []
/** The elements below the dialog. They are inert until it closes. */
let waiting: HTMLElement[] = []
/** The element that the user tapped or filled in last, followed by its ancestors, because the element may disappear. */
let place: HTMLElement[] = []
/** The last `place` of each page and dialog that is covered now. */
const places = new WeakMap<HTMLElement, HTMLElement[]>()

const isOpen = (dialog: HTMLElement) =>
  !dialog.closest('.covered, [class*="leave-active"]') && dialog.getClientRects().length > 0

/** Returns all elements around a dialog, except its mask and the messages for screen readers. */
function beside(dialog: HTMLElement) {
  const found: HTMLElement[] = []
  for (let one: Element = dialog; one !== document.body && one.parentElement; one = one.parentElement) {
    const others = [...one.parentElement.children].filter((other) => other !== one && !other.matches('[role=status]'))
    found.push(...(others as HTMLElement[]))
  }
  const mask = dialog.previousElementSibling
  return found.filter((one) => one !== mask || !mask.matches('.van-overlay'))
}

/** Returns a name for a dialog without a label: its heading, or the start of its text. */
const nameOf = (dialog: HTMLElement) =>
  (dialog.querySelector<HTMLElement>('h1, h2, h3') ?? dialog).innerText.replace(/\s+/g, ' ').trim().slice(0, 50)

const controls = 'button, a, [tabindex="0"], input, textarea, [contenteditable]'
const fields = 'textarea, [contenteditable], input:not([type=checkbox]):not([type=radio])'

/**
 * Focuses the button or field in `place`. If it is disabled or has disappeared, focuses its nearest ancestor. On
 * phones, text fields get no focus, because it would open the keyboard.
 */
function restoreFocus(place: HTMLElement[], within: HTMLElement) {
  const taken = matchMedia('(pointer: coarse)').matches ? `:disabled, ${fields}` : ':disabled'
  const from = place.findIndex((one) => one.matches(controls))
  const near = place
    .slice(Math.max(from, 0))
    .find((one) => one !== within && within.contains(one) && !one.matches(taken))
  const thing = near ?? within.querySelector<HTMLElement>('.page-body') ?? within
  if (thing.tabIndex < 0) thing.tabIndex = -1
  thing.focus({ preventScroll: true })
}

function updateFocus() {
  const found = [...document.querySelectorAll<HTMLElement>('[role=dialog], [role=alertdialog]')].filter(isOpen)
  dialogs = [...dialogs.filter((one) => found.includes(one)), ...found.filter((one) => !dialogs.includes(one))]
  const dialog = dialogs.at(-1)
  const now = dialog ?? document.querySelector<HTMLElement>('#app > .page:not(.covered):not(.leave-active)')
  if (!now || now === front) return
  const before = front
  front = now
  if (before) places.set(before, place)
  const buttons = now.matches('[role=alertdialog]') ? [...now.querySelectorAll('button')] : []
  // If the dialog has only one button, Enter presses it.
  place = places.get(now) ?? (buttons.length === 1 ? buttons : [])

  const below = dialog ? beside(dialog).filter((one) => waiting.includes(one) || !one.hasAttribute('inert')) : []
  for (const one of new Set([...waiting, ...below])) one.toggleAttribute('inert', below.includes(one))
  waiting = below

  if (dialog && !dialog.matches('[aria-label], [aria-labelledby]')) dialog.ariaLabel = nameOf(dialog)
  // A new page or dialog may already have focused one of its fields.
  if (places.has(now) || !now.contains(document.activeElement)) restoreFocus(place, now)
}

/**
 * Moves the focus into each page or dialog that opens, and back after it has closed, for people who use a keyboard or a
 * screen reader. Elements below a dialog are inert meanwhile. Escape closes the top dialog or popup.
 */
export function manageFocus() {
  // Wait for the end of Vue's update. Before that, a dialog that is only hidden, not removed, still counts as open.
  const lookSoon = () => void nextTick(updateFocus)
  watch(() => [topPage(), ...(topPage()?.closers ?? []), prompts.modals[0]], lookSoon, { immediate: true })
  for (const type of ['click', 'input']) {
    addEventListener(
      type,
      (event) => {
        const path = event.composedPath().filter((one) => one instanceof HTMLElement)
        place = path
        // If a tapped button disappears, focus the nearest element that is left.
        setTimeout(() => {
          if (front && !path[0]?.isConnected && document.activeElement === document.body) restoreFocus(path, front)
        }, 300)
      },
      true,
    )
  }
  addEventListener('keydown', (event) => {
    const { key, target, isComposing, repeat } = event
    // If the user holds Enter down, it must not press the next button, too.
    if (key === 'Enter' && repeat && (target as Element).closest?.('button')) event.preventDefault()
    // A button that is disabled during its request loses the focus. The next key press focuses it again.
    if (target === document.body && key !== 'Tab') place.find((one) => one.matches(controls))?.focus()
    if (key === 'Escape' && !isComposing) closeOverlay(topPage()!)
  })
}
