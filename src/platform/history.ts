import { App } from '@capacitor/app'
import { watch } from 'vue'
import { askBeforeEnd, isPhone } from './device'
import {
  arrange,
  back,
  goHome,
  leadsHome,
  type OpenPage,
  onArranged,
  openAlone,
  openPages,
  type PageEntry,
  registerPages,
  relaunch,
  reopen,
  topPage,
} from './pageStack'
import { answerModal, prompts, running } from './prompts'
import { holdsTyped } from './typed'

// The browser's history follows the open pages, and going back in it leads back to them.

/** Each entry of the history knows the addresses of the pages that were open there; a typed one knows none. */
interface Entry {
  /** Counts on from entry to entry. */
  place: number
  urls: string[]
}
let place = (history.state as Entry | null)?.place ?? 0
/** What lies ahead of this place has gone, such as a form that has been sent: going forward doesn't lead there. */
let end = Infinity

const entryOf = (state: unknown): Entry => (state as Entry | null) ?? { place: place + 1, urls: [] }
const urlsHere = () => entryOf(history.state).urls
const urlsOpen = () => openPages.map((page) => page.url)
const depth = () => urlsHere().length || 1

/** With how many of the open pages a list of addresses begins. */
function agreeing(urls = urlsHere()) {
  const other = urls.findIndex((url, at) => url !== openPages[at]?.url)
  return other < 0 ? urls.length : other
}

/** Moving in the history takes time, so each move waits for the one before. */
let moved: Promise<unknown> = Promise.resolve()
let arrived: (() => void) | undefined

/** Goes back to where the history parts from the open pages, and writes it anew from there. */
function followStack() {
  const stepsBack = () => depth() - Math.min(agreeing() + 1, openPages.length, depth())
  moved = moved.then(async () => {
    let steps = stepsBack()
    while (steps && (await travel(-steps))) steps = stepsBack()
    // Writing takes a browser long enough to hold up the next page, so it is left where nothing has changed.
    if (agreeing() < depth()) writeEntry('replaceState', depth())
    while (depth() < openPages.length) writeEntry('pushState', depth() + 1)
  })
}

/** Going back from the first entry leaves the app. While a dialog is open there is a second one, so that going back closes that. */
function addEntryForBack() {
  moved = moved.then(() => {
    if (place || !hasOverlay(topPage()!)) return
    history.replaceState({ place, urls: [] }, '')
    writeEntry('pushState', 1)
  })
}

/** The browser's own list of the history, where there is one. */
interface Navigation {
  currentEntry: { index: number }
  entries(): { key: string }[]
  traverseTo(key: string): { committed?: Promise<unknown> }
}

/** Moves past what web pages inside ours have left in the history, where the browser can. False: there is no such entry. */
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

/** The user went back or forward in the browser, or typed an address. */
function historyMoved({ state, hasUAVisualTransition }: PopStateEvent & { hasUAVisualTransition?: boolean }) {
  const { place: here, urls } = entryOf(state)
  const steps = here - place
  place = here
  if (arrived) return arrived()
  // One step back closes what lies over the page.
  const stays = (state && here > end) || (steps === -1 && closeOverlay(topPage()!))
  if (!stays && steps === -1 && (!urls.length || String(urls) === String(urlsOpen()))) {
    // Who comes forward to it again finds what is open now.
    followStack()
    moved = moved.then(() => history.back())
  } else if (!stays && (showEntry(urls, hasUAVisualTransition) || openAlone(location.hash.slice(1)))) {
    // Whoever has left the page has answered what was asked there.
    while (answerModal(false));
  } else {
    moved = moved.then(() => travel(-steps))
    followStack()
  }
}

/** Those of its pages that are open already stay as they are. */
function showEntry(urls: string[], drawn?: boolean) {
  const kept = agreeing(urls)
  const pages = [...openPages.slice(0, kept), ...reopen(urls.slice(kept))]
  if (pages.length) arrange(pages, drawn ? undefined : 'slide')
  return pages.length > 0
}

const hasOverlay = ({ closers }: OpenPage) => Boolean(prompts.modals.length || running.value?.callOff || closers.size)

/** Going back closes what lies over a page before the page itself. Says whether there was anything. */
export function closeOverlay({ closers }: OpenPage) {
  if (answerModal(false)) return true
  const load = running.value
  const close = load?.callOff ?? [...closers].at(-1)
  if (!close) return false
  // Each is closed once: if it stays open, going back again leaves the page.
  if (load) load.callOff = undefined
  closers.delete(close)
  close()
  return true
}

function backPressed() {
  const page = topPage()!
  if (closeOverlay(page)) return
  if (openPages.length > 1) back()
  else if (leadsHome(page)) goHome()
  else void App.exitApp()
}

/** Opens the page that the address names, else the entry page; after a reload all that were open. */
export function startPages(entries: PageEntry[], entry: string, home?: string) {
  registerPages(entries, entry, home)
  onArranged(followStack)
  addEventListener('popstate', historyMoved)
  if (isPhone) void App.addListener('backButton', backPressed)
  else {
    askBeforeEnd(() => openPages.some(holdsTyped))
    watch(() => Boolean(topPage() && hasOverlay(topPage()!)), addEntryForBack)
  }
  showEntry(entryOf(history.state).urls) || relaunch(location.hash.slice(1)) || relaunch(entry)
}
