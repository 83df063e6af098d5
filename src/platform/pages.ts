import { App } from '@capacitor/app'
import { type Component, type InjectionKey, reactive, shallowReactive, shallowRef, watch } from 'vue'
import { askBeforeEnd, isPhone, onFrontChange } from './device'
import { log } from './log'
import type { Popup } from './popups'
import { answerModal, prompts, running } from './prompts'
import { parseQuery, splitUrl } from './query'

/** One line of an area's `pages.ts`. */
export interface PageEntry {
  /** The address, without a leading "/". */
  path: string
  title?: string
  /** Loaded when the page first opens. */
  component: () => Promise<{ default: Component }>
  /** A form that only members can send: guests sign in before they fill it in. */
  forMembers?: true
  /** "custom": the page fills the screen, without a bar. */
  navigationStyle?: 'custom'
  /** Colours of its own for the bar. */
  barText?: string
  barColor?: string
  enablePullDownRefresh?: true
}

/** What happens to an open page after its setup, with what its handlers are told. */
export interface PageEvents {
  show: []
  hide: []
  pullDown: []
  scroll: [top: number]
  /** A list is about to ask for something else than before. */
  ask: []
}
export type Handler<E extends keyof PageEvents> = (...told: PageEvents[E]) => unknown

export interface OpenPage {
  readonly id: number
  readonly entry: PageEntry
  readonly path: string
  /** The query, decoded. */
  readonly options: Record<string, string>
  /** Path and query as they were asked for, without a leading "/". */
  readonly url: string
  /** One of its own. */
  title?: string
  /** Colours of the bar, where the design's own don't hold. */
  barText?: string
  barColor?: string
  loaded: boolean
  /** On top, with the app in front. */
  visible: boolean
  /** How often somebody has tapped on it. */
  taps: number
  /** How often they had when it last led them to sign in. */
  ledAt?: number
  /** Somebody waits for what it asks or sends next: it has just opened, or they have tapped on it. */
  expects: boolean
  /** It has asked anew since the last tap, and says the same. */
  asSaid: boolean
  /** How much of what it has asked or sent got no answer. */
  unanswered: number
  /** What is missing on it may be there for members. */
  forMembers: boolean
  /** The member for whom it works, by their token. One that a guest has opened works for whoever signs in first. */
  user?: string
  /** What the last tap has hit. */
  tapped?: Element
  /** The addresses of the pages that it has taken the place of, after a tap. */
  replaced: string[]
  readonly handlers: { [E in keyof PageEvents]: Set<Handler<E>> }
  /** Parts laid over the page, open and closed. */
  readonly popups: Popup[]
  /** How to close what is open over the page, the top one last. */
  readonly closers: Set<() => void>
  /** How many rows of a form are on the page. */
  formRows: number
  /** Ends once a field knows what it holds, such as the region of a place: sending waits for that. */
  finding?: Promise<void>
  /** The fields in which something was typed that no request has sent since. */
  readonly typed: Set<HTMLElement>
  scrollArea?: HTMLElement
}

let [entryPath, homePath] = ['', '']
const registry = new Map<string, PageEntry>()
let lastId = 0
let appInFront = true

/** The open pages, the top one last. */
export const openPages = shallowReactive<OpenPage[]>([])
export const topPage = () => openPages.at(-1)
export const pageBelow = (page: OpenPage) => openPages[openPages.indexOf(page) - 1]

// Each of these takes a registered address, with or without a leading "/", and says whether it opened.
export const openPage = (url: string) => put(url, openPages, 'slide')
/** The home page, where it is the first, stays below whatever takes its place. */
export const replacePage = (url: string) => put(url, openPages.slice(0, Math.max(openPages.length - 1, homeIsFirst())))
/** All others close. A home page that was the first is loaded anew once somebody goes back to it. */
export const relaunch = (url: string) => put(url, homeIsFirst() ? reopen([homePath]) : [])

/**
 * How the newest move is drawn: pages slide over each other. One that takes the place of another appears over it, so that
 * a bottom menu on both seems to stand still. Nothing is drawn at the start, and where the web view has just drawn the
 * move itself, as iPhones do while a finger swipes from the edge.
 */
export let lastMove: 'slide' | 'swap' | undefined

const homeIsFirst = () => Number(openPages[0]?.path === homePath)

/** From a page with nothing below it the bar leads home, so that nobody is caught there. The app begins with its entry page. */
export const leadsHome = ({ path }: OpenPage) => Boolean(homePath) && path !== homePath && path !== entryPath
export const goHome = () => relaunch(homePath)

/** The address for which a link or a code has opened the app, until its user has been on the home page. */
export const linkedTo = () => (leadsHome(openPages[0]) ? openPages[0].url : '')

/** The platform's name, once it is known. It heads all pages that have no title of their own. */
export const platformName = shallowRef('')
export const headingOf = ({ title, entry }: OpenPage) => title || platformName.value || (entry.title ?? 'Quelmio')

export const textIn = (field: HTMLElement) => ((field as HTMLInputElement).value ?? field.textContent).trim()
/** Whether somebody has typed something, and not sent it. */
export const holdsTyped = ({ typed }: OpenPage) => [...typed].some(textIn)
/** Whether somebody can fill in a form there. */
export const hasForm = (page: OpenPage) => page.formRows > 0 || holdsTyped(page)

/**
 * Whether all can be read that the last tap sends: what stands in the fields around its `.button`, in the same sheet or on the
 * page itself. A field that can't says so. Whatever else is tapped, such as the link for a new code, sends none of them.
 */
export function allRead() {
  const around = topPage()?.tapped?.closest('.button') && aroundTap()
  return [...(around?.querySelectorAll<HTMLInputElement>('input, textarea') ?? [])].every((one) => one.reportValidity())
}

/** What the last tap has hit a part of: a sheet, or the page itself. */
export function aroundTap() {
  const { tapped, scrollArea } = topPage() ?? {}
  return [...(scrollArea?.parentElement?.children ?? [])].find((one) => tapped && one.contains(tapped))
}

/** What the page at an address is called. One that operators lay out has no name before it is open. */
export const titleAt = (url: string) => registry.get(splitUrl(url.replace(/^\//, ''))[0])?.title ?? ''

/** The code of pages that has come, by their address. These open at once. */
export const fetchedPages = new Map<string, Component>()

/** Has a page's code come before somebody opens it. */
export const fetchPage = (path: string) =>
  registry
    .get(path)
    ?.component()
    .catch(() => {})

/** Closes the top pages; the first one stays. */
export function back(count = 1) {
  arrange(openPages.slice(0, Math.max(openPages.length - count, 1)), 'slide')
}

/** Takes a page out, as if it had never opened. Where nothing lies below it, the way back leads home. */
export function dropPage(page: OpenPage) {
  const place = openPages.indexOf(page)
  if (place < 0) return
  const below = openPages.slice(0, place)
  const before = [...below, ...reopen(page.replaced).filter((one) => !isSame(one, below.at(-1)))]
  arrange([...(before.length ? before : reopen([homePath])), ...openPages.slice(place + 1)], 'slide')
}

/** Whether two are the same page: links to the home page also say who has sent them. */
const isSame = (one: OpenPage, other?: OpenPage) =>
  one.url === other?.url || (one.path === homePath && other?.path === homePath)

function put(url: string, pagesBelow: OpenPage[], move: typeof lastMove = 'swap'): boolean {
  const page = createPage(url)
  if (!page) return false
  // One that lies right below opens anew in place of both, so that going back never leads to it as it was.
  const below = move === 'swap' && isSame(page, pagesBelow.at(-1)) ? pagesBelow.slice(0, -1) : pagesBelow
  if (topPage()?.taps) page.replaced = openPages.filter((one) => !below.includes(one)).map((one) => one.url)
  arrange([...below, page], move)
  return true
}

function createPage(address: string): OpenPage | undefined {
  const url = address.replace(/^\//, '')
  const [path, query] = splitUrl(url)
  const entry = registry.get(path)
  if (!entry) return void (path && log('no page has the address', path))
  return reactive({
    id: ++lastId,
    entry,
    path,
    options: parseQuery(query),
    url,
    loaded: false,
    visible: false,
    taps: 0,
    expects: false,
    asSaid: false,
    unanswered: 0,
    forMembers: false,
    replaced: [],
    handlers: {
      show: new Set(),
      hide: new Set(),
      pullDown: new Set(),
      scroll: new Set(),
      ask: new Set(),
    },
    popups: shallowReactive([]),
    closers: new Set(),
    formRows: 0,
    typed: new Set(),
  }) as OpenPage
}

function arrange(pages: OpenPage[], move: typeof lastMove) {
  lastMove = openPages.length ? move : undefined
  openPages.splice(0, openPages.length, ...pages)
  tellWhoShows()
  followStack()
}

/** Tells pages that they were covered or uncovered. */
function tellWhoShows() {
  for (const page of openPages) {
    const isSeen = appInFront && page === topPage()
    // Whoever comes back has tapped elsewhere since.
    page.expects &&= isSeen
    const visible = isSeen && page.loaded
    if (visible === page.visible) continue
    page.visible = visible
    tell(page, visible ? 'show' : 'hide')
  }
}

/** One that throws is reported, and keeps neither the others nor the pages from going on. */
export function tell<E extends keyof PageEvents>(page: OpenPage, event: E, ...told: PageEvents[E]) {
  return [...page.handlers[event]].map((handler) => {
    try {
      return (handler as Handler<E>)(...told)
    } catch (error) {
      return reportError(error)
    }
  })
}

let inherit = (_: OpenPage) => {}

/** What all pages of the app do when they load, before their own part. */
export function onEveryPage(handler: typeof inherit) {
  inherit = handler
}

/** A page's component is about to be set up. */
export function pageLoads(page: OpenPage) {
  page.expects = true
  inherit(page)
}

export function pageLoaded(page: OpenPage) {
  page.loaded = true
  tellWhoShows()
}

export const pageKey: InjectionKey<OpenPage> = Symbol('page')

// ---------- the browser's history follows the open pages ----------

/** Each entry of the history knows the addresses of the pages that were open there; a typed one and the ground know none. */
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

/**
 * Going back from the first entry would leave the app, whatever is open over the page: so there is a second one, and the first
 * knows no pages any more.
 */
function layGround() {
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
  } else if (!stays && (showEntry(urls, hasUAVisualTransition) || put(location.hash.slice(1), []))) {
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

const reopen = (urls: string[]) => urls.flatMap((url) => createPage(url) ?? [])

const hasOverlay = ({ closers }: OpenPage) => Boolean(prompts.modals.length || running.value?.callOff || closers.size)

/** Going back closes what lies over a page before the page itself. Says whether there was anything. */
export function closeOverlay({ closers }: OpenPage) {
  if (answerModal(false)) return true
  const load = running.value?.goesOn ? undefined : running.value
  const close = load?.callOff ?? [...closers].at(-1)
  if (!close) return false
  // What stays open all the same doesn't hold the user a second time.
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
export function startPages(entries: PageEntry[], entry: string, home = '') {
  ;[entryPath, homePath] = [entry, home]
  for (const one of entries) registry.set(one.path, one)
  addEventListener('popstate', historyMoved)
  if (isPhone) void App.addListener('backButton', backPressed)
  else askBeforeEnd(() => openPages.some(holdsTyped))
  onFrontChange((inFront) => {
    appInFront = inFront
    tellWhoShows()
  })
  if (!isPhone) watch(() => Boolean(topPage() && hasOverlay(topPage()!)), layGround)
  showEntry(entryOf(history.state).urls) || relaunch(location.hash.slice(1)) || relaunch(entryPath)
}
