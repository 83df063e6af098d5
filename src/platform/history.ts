import { App } from '@capacitor/app'
import { watch } from 'vue'
import { confirmBeforeUnload, isNativeApp } from './device'
import {
  goBack,
  goHome,
  type OpenPage,
  onPagesChanged,
  openAlone,
  openPages,
  type PageEntry,
  recreatePages,
  registerPages,
  relaunch,
  setPages,
  showsHomeButton,
  topPage,
} from './pageStack'
import { answerModal, prompts, visibleLoading } from './prompts'
import { hasUnsentText } from './typedText'

// Keeps the browser's history in step with the open pages.

/**
 * The state of a history entry: the addresses of the pages that were open. After the user types an address, the entry
 * has no state.
 */
interface Entry {
  /** The number of the entry. It increases by one with each new entry. */
  place: number
  urls: string[]
}
let place = (history.state as Entry | null)?.place ?? 0
/** The last entry to which the user can go forward. Later entries belong to finished pages, such as a sent form. */
let end = Infinity

const entryOf = (state: unknown): Entry => (state as Entry | null) ?? { place: place + 1, urls: [] }
const urlsHere = () => entryOf(history.state).urls
const urlsOpen = () => openPages.map((page) => page.url)
const depth = () => urlsHere().length || 1

/** Returns how many addresses match the open pages, counted from the first one. */
function countMatchingPages(urls = urlsHere()) {
  const other = urls.findIndex((url, at) => url !== openPages[at]?.url)
  return other < 0 ? urls.length : other
}

/** Moving in the history takes time, so each move waits for the previous one. */
let moved: Promise<unknown> = Promise.resolve()
let arrived: (() => void) | undefined

/**
 * Makes the browser's history match the open pages: goes back to the first difference, and writes new entries from
 * there.
 */
function followStack() {
  const stepsBack = () => depth() - Math.min(countMatchingPages() + 1, openPages.length, depth())
  moved = moved.then(async () => {
    let steps = stepsBack()
    while (steps && (await travel(-steps))) steps = stepsBack()
    // Write only changed entries. Browsers are so slow at this that it would delay the next page.
    if (countMatchingPages() < depth()) writeEntry('replaceState', depth())
    while (depth() < openPages.length) writeEntry('pushState', depth() + 1)
  })
}

/**
 * Going back from the first entry leaves the app. So while a dialog is open there, a second entry is added. Then going
 * back closes the dialog.
 */
function addEntryForBack() {
  moved = moved.then(() => {
    if (place || !hasOverlay(topPage()!)) return
    history.replaceState({ place, urls: [] }, '')
    writeEntry('pushState', 1)
  })
}

/** The browser's Navigation API, as far as it is used here. Older browsers lack it. */
interface Navigation {
  currentEntry: { index: number }
  entries(): { key: string }[]
  traverseTo(key: string): { committed?: Promise<unknown> }
}

/**
 * Moves by `steps` entries in the app's history. Returns false if there is no such entry. Web pages in frames also add
 * entries. Only browsers with the Navigation API can skip them.
 */
async function travel(steps: number): Promise<boolean> {
  const { navigation } = window as { navigation?: Navigation }
  const entry = navigation?.entries()[navigation.currentEntry.index + steps]
  if (navigation && !entry) return false
  await new Promise<void>((done) => {
    arrived = done
    if (entry) navigation!.traverseTo(entry.key).committed?.catch(() => done())
    else history.go(steps)
  })
  arrived = undefined
  return true
}

function writeEntry(how: 'pushState' | 'replaceState', length: number) {
  const urls = urlsOpen().slice(0, length)
  if (how === 'pushState') place++
  history[how]({ place, urls }, '', `#/${urls.at(-1)}`)
  end = place
}

/** Runs after the user has gone back or forward in the browser, or has typed an address. */
function historyMoved({ state, hasUAVisualTransition }: PopStateEvent & { hasUAVisualTransition?: boolean }) {
  const { place: here, urls } = entryOf(state)
  const steps = here - place
  place = here
  if (arrived) return arrived()
  // The current page stays if the user goes forward to a finished page, or if going back has closed a dialog.
  const stays = (state && here > end) || (steps === -1 && closeOverlay(topPage()!))
  if (!stays && steps === -1 && (!urls.length || String(urls) === String(urlsOpen()))) {
    // The second entry from `addEntryForBack` is no longer needed, because its dialog has closed. So go back once more,
    // which leaves the app. Update the entry first, in case the user returns to it.
    followStack()
    moved = moved.then(() => history.back())
  } else if (!stays && (showEntry(urls, hasUAVisualTransition) || openAlone(location.hash.slice(1)))) {
    // Leaving a page declines all its dialogs.
    while (answerModal(false));
  } else {
    moved = moved.then(() => travel(-steps))
    followStack()
  }
}

/** Opens the pages of a history entry. Pages that are already open keep their state. */
function showEntry(urls: string[], drawn?: boolean) {
  const kept = countMatchingPages(urls)
  const pages = [...openPages.slice(0, kept), ...recreatePages(urls.slice(kept))]
  if (pages.length) setPages(pages, drawn ? undefined : 'slide')
  return pages.length > 0
}

const hasOverlay = ({ closers }: OpenPage) =>
  Boolean(prompts.modals.length || visibleLoading.value?.callOff || closers.size)

/** Closes the top dialog or popup of a page. Returns whether there was one. */
export function closeOverlay({ closers }: OpenPage) {
  if (answerModal(false)) return true
  const load = visibleLoading.value
  const close = load?.callOff ?? [...closers].at(-1)
  if (!close) return false
  // Close each popup only once. If it stays open, going back again leaves the page.
  if (load) load.callOff = undefined
  closers.delete(close)
  close()
  return true
}

function backPressed() {
  const page = topPage()!
  if (closeOverlay(page)) return
  if (openPages.length > 1) goBack()
  else if (showsHomeButton(page)) goHome()
  else void App.exitApp()
}

/**
 * Opens the page that the browser's address names, otherwise `entry`. After a reload, opens all pages that were open
 * before.
 */
export function openInitialPages(entries: PageEntry[], entry: string, home?: string) {
  registerPages(entries, entry, home)
  onPagesChanged(followStack)
  addEventListener('popstate', historyMoved)
  if (isNativeApp) void App.addListener('backButton', backPressed)
  else {
    confirmBeforeUnload(() => openPages.some(hasUnsentText))
    watch(() => Boolean(topPage() && hasOverlay(topPage()!)), addEntryForBack)
  }
  showEntry(entryOf(history.state).urls) || relaunch(location.hash.slice(1)) || relaunch(entry)
}
