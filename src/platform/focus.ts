import { nextTick, watch } from 'vue'
import { closeOverlay } from './history'
import { topPage } from './pageStack'
import { prompts } from './prompts'

/** What is in front: the page on top, or the dialog that has opened last over it. */
let front: HTMLElement | undefined
/** Dialogs, in the order in which they have opened. */
let dialogs: HTMLElement[] = []
/** What lies below the dialog, and is inert until it closes. */
let waiting: HTMLElement[] = []
/** The element that was tapped or filled in last, followed by all that it stood in: some of these may go. */
let place: HTMLElement[] = []
/** The `place` of each page and dialog that was covered later. */
const places = new WeakMap<HTMLElement, HTMLElement[]>()

const isOpen = (dialog: HTMLElement) =>
  !dialog.closest('.covered, [class*="leave-active"]') && dialog.getClientRects().length > 0

/** All elements around a dialog, except its own mask and the messages that are read out. */
function beside(dialog: HTMLElement) {
  const found: HTMLElement[] = []
  for (let one: Element = dialog; one !== document.body && one.parentElement; one = one.parentElement) {
    const others = [...one.parentElement.children].filter((other) => other !== one && !other.matches('[role=status]'))
    found.push(...(others as HTMLElement[]))
  }
  const mask = dialog.previousElementSibling
  return found.filter((one) => one !== mask || !mask.matches('.van-overlay'))
}

/** A name for a dialog that has none: its heading, or how its text begins. */
const nameOf = (dialog: HTMLElement) =>
  (dialog.querySelector<HTMLElement>('h1, h2, h3') ?? dialog).innerText.replace(/\s+/g, ' ').trim().slice(0, 50)

const controls = 'button, a, [tabindex="0"], input, textarea, [contenteditable]'
const fields = 'textarea, [contenteditable], input:not([type=checkbox]):not([type=radio])'

/**
 * Focuses the button or field in `place`, or what is nearest to it: a disabled one takes no focus. Nothing scrolls for
 * it, and no keyboard opens on a phone.
 */
function standAt(place: HTMLElement[], within: HTMLElement) {
  const taken = matchMedia('(pointer: coarse)').matches ? `:disabled, ${fields}` : ':disabled'
  const from = place.findIndex((one) => one.matches(controls))
  const near = place
    .slice(Math.max(from, 0))
    .find((one) => one !== within && within.contains(one) && !one.matches(taken))
  const thing = near ?? within.querySelector<HTMLElement>('.page-body') ?? within
  if (thing.tabIndex < 0) thing.tabIndex = -1
  thing.focus({ preventScroll: true })
}

function look() {
  const found = [...document.querySelectorAll<HTMLElement>('[role=dialog], [role=alertdialog]')].filter(isOpen)
  dialogs = [...dialogs.filter((one) => found.includes(one)), ...found.filter((one) => !dialogs.includes(one))]
  const dialog = dialogs.at(-1)
  const now = dialog ?? document.querySelector<HTMLElement>('#app > .page:not(.covered):not(.leave-active)')
  if (!now || now === front) return
  const before = front
  front = now
  if (before) places.set(before, place)
  const buttons = now.matches('[role=alertdialog]') ? [...now.querySelectorAll('button')] : []
  // Where there is nothing to decide, Enter closes the dialog.
  place = places.get(now) ?? (buttons.length === 1 ? buttons : [])

  const below = dialog ? beside(dialog).filter((one) => waiting.includes(one) || !one.hasAttribute('inert')) : []
  for (const one of new Set([...waiting, ...below])) one.toggleAttribute('inert', below.includes(one))
  waiting = below

  if (dialog && !dialog.matches('[aria-label], [aria-labelledby]')) dialog.ariaLabel = nameOf(dialog)
  // A page or dialog that has just opened may have focused one of its fields already.
  if (places.has(now) || !now.contains(document.activeElement)) standAt(place, now)
}

/**
 * Moves the focus into whatever opens, and back to where it was once that has closed, for people who can't see or have
 * only keys. All that lies below is inert meanwhile. Escape closes what going back would close.
 */
export function manageFocus() {
  // A dialog that is only hidden, not removed, disappears at the very end of an update.
  const lookSoon = () => void nextTick(look)
  watch(() => [topPage(), ...(topPage()?.closers ?? []), prompts.modals[0]], lookSoon, { immediate: true })
  for (const type of ['click', 'input']) {
    addEventListener(
      type,
      (event) => {
        const path = event.composedPath().filter((one) => one instanceof HTMLElement)
        place = path
        // If a button disappears by its own tap, at once or slowly, the focus goes to what is nearest to its place.
        setTimeout(() => {
          if (front && !path[0]?.isConnected && document.activeElement === document.body) standAt(path, front)
        }, 300)
      },
      true,
    )
  }
  addEventListener('keydown', (event) => {
    const { key, target, isComposing, repeat } = event
    // Enter that is held down presses one button, not also what comes up next.
    if (key === 'Enter' && repeat && (target as Element).closest?.('button')) event.preventDefault()
    // A button that was disabled while its request ran has lost the focus, and gets it back by the next key.
    if (target === document.body && key !== 'Tab') place.find((one) => one.matches(controls))?.focus()
    if (key === 'Escape' && !isComposing) closeOverlay(topPage()!)
  })
}
