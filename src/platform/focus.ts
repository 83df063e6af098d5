import { watch } from 'vue'
import { preview } from './media'
import { closeOverlay } from './overlays'
import { type OpenPage, topPage } from './pages'
import { prompts } from './prompts'
import { sheets } from './wechat'

/** What is in front: the page on top, or the dialog that has opened last over it. */
let front: HTMLElement | undefined
let frontPage: OpenPage | undefined
/** Dialogs, in the order in which they have opened. */
let dialogs: HTMLElement[] = []
/** What lies below the dialog, and waits. */
let waiting: HTMLElement[] = []
/** Where somebody was, in what has been covered since. */
const places = new WeakMap<HTMLElement, Element>()

const isOpen = (dialog: HTMLElement) =>
  !dialog.closest('.covered, [class*="leave-active"]') && dialog.getClientRects().length > 0

/** All that stands beside a dialog and what is around it, but for its own mask and what is told. */
function beside(dialog: HTMLElement) {
  const found: HTMLElement[] = []
  for (let one: Element = dialog; one !== document.body && one.parentElement; one = one.parentElement) {
    const others = [...one.parentElement.children].filter((other) => other !== one && !other.matches('[role=status]'))
    found.push(...(others as HTMLElement[]))
  }
  const mask = dialog.previousElementSibling
  return found.filter((one) => one !== mask || !mask.matches('.van-overlay'))
}

/** A dialog without a name says what stands in it, or what heads it. */
function nameOf(dialog: HTMLElement) {
  const words = (one?: HTMLElement | null) => one?.innerText.replace(/\s+/g, ' ').trim() ?? ''
  const all = words(dialog)
  return all.length < 150 ? all : words(dialog.querySelector<HTMLElement>('h1, h2, h3')) || all.slice(0, 50)
}

/** Nothing scrolls for it, and no keyboard opens on a phone. */
function standAt(place: Element | undefined, around: HTMLElement) {
  const writes = matchMedia('(pointer: coarse)').matches ? '' : ', input, textarea, [contenteditable=true]'
  let thing = place?.closest<HTMLElement>(`button, a, [tabindex], [type=checkbox], [type=radio]${writes}`)
  // Greyed out it takes none, but the Tab key goes on from there.
  if (thing?.matches(':disabled')) thing = thing.parentElement
  if (!thing || !around.contains(thing)) thing = around.querySelector<HTMLElement>('.page-body') ?? around
  if (thing.tabIndex < 0) thing.tabIndex = -1
  thing.focus({ preventScroll: true })
}

function look() {
  const found = [...document.querySelectorAll<HTMLElement>('[role=dialog], [role=alertdialog]')].filter(isOpen)
  dialogs = [...dialogs.filter((one) => found.includes(one)), ...found.filter((one) => !dialogs.includes(one))]
  const dialog = dialogs.at(-1)
  const page = topPage()
  const now = dialog ?? document.querySelector<HTMLElement>('#app > .page:not(.covered, .leave-active)')
  if (!now || now === front) return

  const tapped = [frontPage?.tapped, document.activeElement].find((one) => one && front?.contains(one))
  if (front && tapped) places.set(front, tapped)
  const before = front
  ;[front, frontPage] = [now, page]

  const below = dialog ? beside(dialog).filter((one) => waiting.includes(one) || !one.hasAttribute('inert')) : []
  for (const one of waiting) if (!below.includes(one)) one.inert = false
  for (const one of below) one.inert = true
  waiting = below

  if (dialog && !dialog.matches('[aria-label], [aria-labelledby]')) dialog.ariaLabel = nameOf(dialog)
  // What opens may have put the focus into a field already.
  const at = document.activeElement
  if (!now.contains(at) || (before && now.contains(before) && before.contains(at))) standAt(places.get(now), now)
}

/**
 * What opens holds the focus, and all below it waits; once it has closed, its user is where they were. For those who can't see
 * or have only keys. Escape closes what going back would close.
 */
export function keepFocus() {
  watch(() => [topPage(), ...(topPage()?.closers ?? []), prompts.modals[0], sheets[0], preview.value], look, {
    immediate: true,
    flush: 'post',
  })
  addEventListener('keydown', (event) => {
    const { key, target, isComposing } = event
    if (key === 'Escape' && !isComposing) closeOverlay(topPage()!)
    // What only looks like a button hears no keys.
    if (['Enter', ' '].includes(key) && (target as Element).matches('[role=button]:not(button, a)')) {
      event.preventDefault()
      ;(target as HTMLElement).click()
    }
  })
}
