import { type Component, type InjectionKey, reactive, shallowReactive, shallowRef } from 'vue'
import { onForegroundChange } from './device'
import { untilIdle } from './idle'
import { log } from './log'
import type { Popup } from './popups'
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
  /** The page's own colours for its bar. */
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
  /** A list is about to load for another search or filter. */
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
  /** The page's own title. */
  title?: string
  /** Colours of the bar, where the design's own don't hold. */
  barText?: string
  barColor?: string
  loaded: boolean
  /** On top, with the app in front. */
  visible: boolean
  /** Somebody has tapped on it. */
  touched: boolean
  /** It has just opened, or was tapped: its user waits for what it asks next, and is told if that fails. */
  userWaits: boolean
  /** The addresses of the pages whose place it has taken after a tap. They open again if this page is dropped. */
  replaced: string[]
  readonly handlers: { [E in keyof PageEvents]: Set<Handler<E>> }
  /** Parts laid over the page, open and closed. */
  readonly popups: Popup[]
  /** How to close what is open over the page, the top one last. */
  readonly closers: Set<() => void>
  /** How many rows of a form are on the page. */
  formRows: number
  /** The fields in which something was typed that no request has sent since. */
  readonly typed: Set<HTMLElement>
  scrollArea?: HTMLElement
}

const registry = new Map<string, PageEntry>()
let [entryPath, homePath] = ['', '']

/** Registers the app's pages. It starts with `entry`. */
export function registerPages(entries: PageEntry[], entry: string, home = '') {
  ;[entryPath, homePath] = [entry, home]
  for (const one of entries) registry.set(one.path, one)
  onForegroundChange((inFront) => {
    appInFront = inFront
    updateVisibility()
  })
}

/** The open pages, the top one last. */
export const openPages = shallowReactive<OpenPage[]>([])
export const topPage = () => openPages.at(-1)
export const pageBelow = (page: OpenPage) => openPages[openPages.indexOf(page) - 1]

// Each of these takes a registered address, with or without a leading "/", and says whether it opened.
export const openPage = (url: string) => put(url, openPages, 'slide')
/** Replaces the page on top. A home page at the bottom stays. */
export const replacePage = (url: string) => put(url, openPages.slice(0, Math.max(openPages.length - 1, homeIsFirst())))
/** Opens a page and closes all others. */
export const openAlone = (url: string) => put(url, [])
/** Opens a page and closes all others, except that a home page at the bottom is loaded anew. */
export const relaunch = (url: string) => put(url, homeIsFirst() ? recreatePages([homePath]) : [])

const homeIsFirst = () => Number(openPages[0]?.path === homePath)

/** Whether the bar of a bottom page shows a way home, so that nobody is caught there. */
export const showsHomeButton = ({ path }: OpenPage) => Boolean(homePath) && path !== homePath && path !== entryPath
export const goHome = () => relaunch(homePath)

/** The address for which a link or a code has opened the app, until its user has been on the home page. */
export const launchPageUrl = () => (showsHomeButton(openPages[0]) ? openPages[0].url : '')

/** The platform's name, once it is known. */
export const appTitle = shallowRef('')
// Platform rule: once the platform's name is known, it heads pages in place of their own titles in pages.ts.
export const pageTitle = ({ title, entry }: OpenPage) => title || appTitle.value || (entry.title ?? 'Quelmio')

/** What the page at an address is called. One that operators lay out has no name before it is open. */
export const titleForUrl = (url: string) => registry.get(splitUrl(url.replace(/^\//, ''))[0])?.title ?? ''

/** The loaded code of a page. */
export type PageCode = [page: { default: Component }, pullDown?: { default: Component }]

/** The code of pages that were open before, by their address. Importing it again would take until after the next frame. */
export const loadedPageCode = new Map<string, PageCode>()

/** Loads a page's code, and keeps it for the next time that the page opens. */
export async function loadPageCode(entry: PageEntry) {
  const code: PageCode = await Promise.all([entry.component(), entry.enablePullDownRefresh && import('./PullDown.vue')])
  loadedPageCode.set(entry.path, code)
  return code
}

/** Loads a page's code in advance, once the browser is idle and nobody taps. */
export async function preloadPage(path: string) {
  await untilIdle()
  const entry = registry.get(path)
  if (entry) await loadPageCode(entry).catch(() => {})
}

/** Closes the top pages; the first one stays. */
export function goBack(count = 1) {
  setPages(openPages.slice(0, Math.max(openPages.length - count, 1)), 'slide')
}

/** Removes a page as if it had never opened: the pages that it had replaced open again, or the home page if there is none below. */
export function dropPage(page: OpenPage) {
  const place = openPages.indexOf(page)
  if (place < 0) return
  const below = openPages.slice(0, place)
  const before = [...below, ...recreatePages(page.replaced).filter((one) => !isSame(one, below.at(-1)))]
  setPages([...(before.length ? before : recreatePages([homePath])), ...openPages.slice(place + 1)], 'slide')
}

/** Whether two are the same page: links to the home page also say who has sent them. */
const isSame = (one: OpenPage, other?: OpenPage) =>
  one.url === other?.url || (one.path === homePath && other?.path === homePath)

function put(url: string, pagesBelow: OpenPage[], move: typeof lastTransition = 'swap'): boolean {
  const page = createPage(url)
  if (!page) return false
  // If the same page lies right below, the new one replaces both, so that going back doesn't show the outdated one.
  const below = move === 'swap' && isSame(page, pagesBelow.at(-1)) ? pagesBelow.slice(0, -1) : pagesBelow
  if (topPage()?.touched) page.replaced = openPages.filter((one) => !below.includes(one)).map((one) => one.url)
  setPages([...below, page], move)
  return true
}

/** New pages for addresses, as far as these are registered. */
export const recreatePages = (urls: string[]) => urls.flatMap((url) => createPage(url) ?? [])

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
    touched: false,
    userWaits: false,
    replaced: [],
    handlers: { show: new Set(), hide: new Set(), pullDown: new Set(), scroll: new Set(), ask: new Set() },
    popups: shallowReactive([]),
    closers: new Set(),
    formRows: 0,
    typed: new Set(),
  }) as OpenPage
}
let lastId = 0

/**
 * How the newest move is drawn: pages slide over each other. One that takes the place of another appears over it, so that
 * a bottom menu on both seems to stand still. Nothing is drawn at the start, and where the web view has just drawn the
 * move itself, as iPhones do while a finger swipes from the edge.
 */
export let lastTransition: 'slide' | 'swap' | undefined

let arranged = () => {}
/** Calls back after each change of the open pages. */
export function onPagesChanged(handler: () => void) {
  arranged = handler
}

export function setPages(pages: OpenPage[], move: typeof lastTransition) {
  lastTransition = openPages.length ? move : undefined
  openPages.splice(0, openPages.length, ...pages)
  updateVisibility()
  arranged()
}

let appInFront = true

/** Tells pages that they were covered or uncovered. */
function updateVisibility() {
  for (const page of openPages) {
    const isSeen = appInFront && page === topPage()
    // A user who has left the page no longer waits for its requests.
    page.userWaits &&= isSeen
    const visible = isSeen && page.loaded
    if (visible === page.visible) continue
    page.visible = visible
    emitPageEvent(page, visible ? 'show' : 'hide')
  }
}

/** Calls the page's handlers. An error in one is reported, and the others still run. */
export function emitPageEvent<E extends keyof PageEvents>(page: OpenPage, event: E, ...told: PageEvents[E]) {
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
export function beforePageSetup(page: OpenPage) {
  page.userWaits = true
  inherit(page)
}

export function afterPageSetup(page: OpenPage) {
  page.loaded = true
  updateVisibility()
}

export const pageKey: InjectionKey<OpenPage> = Symbol('page')
