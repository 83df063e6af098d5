import { type Component, type InjectionKey, reactive, shallowReactive, shallowRef } from 'vue'
import { onForegroundChange } from './device'
import { untilIdle } from './idle'
import { log } from './log'
import type { Popup } from './popups'
import { parseQuery, splitUrl } from './query'

/** A page, as listed in the `pages.ts` of its feature. */
export interface PageEntry {
  /** The address, without a leading "/". */
  path: string
  title?: string
  component: () => Promise<{ default: Component }>
  /** Only members can send the form on this page, so guests sign in before they fill it in. */
  forMembers?: true
  /** "custom": the page fills the screen, without a bar. */
  navigationStyle?: 'custom'
  /** Colours of the bar's text and background, if the page has its own. */
  barText?: string
  barColor?: string
  enablePullDownRefresh?: true
}

export interface PageEvents {
  show: []
  hide: []
  pullDown: []
  scroll: [top: number]
  /** A list is about to load with another search or filter. */
  listReload: []
}
export type Handler<E extends keyof PageEvents> = (...told: PageEvents[E]) => unknown

export interface OpenPage {
  readonly id: number
  readonly entry: PageEntry
  readonly path: string
  /** The decoded query parameters. */
  readonly options: Record<string, string>
  /** Path and query, without a leading "/". */
  readonly url: string
  /** The title that the page has set itself. */
  title?: string
  /** Colours of the bar's text and background; undefined for the default colours. */
  barText?: string
  barColor?: string
  loaded: boolean
  /** The page is on top, and the app is in the foreground. */
  visible: boolean
  /** The user has tapped on the page. */
  touched: boolean
  /** The page has just opened or was tapped. The user is waiting for its next request, and is told if it fails. */
  userWaits: boolean
  /** The addresses of the pages that this page has replaced after a tap. They open again if this page is dropped. */
  replaced: string[]
  readonly handlers: { [E in keyof PageEvents]: Set<Handler<E>> }
  /** Popups over the page, including closed ones. */
  readonly popups: Popup[]
  /** Functions that close the popups over the page. The last function belongs to the top popup. */
  readonly closers: Set<() => void>
  /** The number of `FormRow` components on the page. With at least one, the page counts as a form. */
  formRows: number
  /** Fields with typed text that no request has sent yet. */
  readonly typed: Set<HTMLElement>
  scrollArea?: HTMLElement
}

const registry = new Map<string, PageEntry>()
let [entryPath, homePath] = ['', '']

/** Registers the app's pages. The app starts with the page `entry`. */
export function registerPages(entries: PageEntry[], entry: string, home = '') {
  ;[entryPath, homePath] = [entry, home]
  for (const one of entries) registry.set(one.path, one)
  onForegroundChange((inFront) => {
    appInFront = inFront
    updateVisibility()
  })
}

/** The last page is on top. */
export const openPages = shallowReactive<OpenPage[]>([])
export const topPage = () => openPages.at(-1)
export const pageBelow = (page: OpenPage) => openPages[openPages.indexOf(page) - 1]

// The next four functions take the address of a registered page, with or without a leading "/". They return false if
// there is no such page.
export const openPage = (url: string) => put(url, openPages, 'slide')
/** Replaces the top page. But a home page at the bottom stays open. */
export const replacePage = (url: string) => put(url, openPages.slice(0, Math.max(openPages.length - 1, homeIsFirst())))
/** Opens a page and closes all others. */
export const openAlone = (url: string) => put(url, [])
/** Opens a page and closes all others. But a home page at the bottom stays open, and is loaded again. */
export const relaunch = (url: string) => put(url, homeIsFirst() ? recreatePages([homePath]) : [])

const homeIsFirst = () => Number(openPages[0]?.path === homePath)

/** The first page has no back button, so its bar shows a home button instead. */
export const showsHomeButton = ({ path }: OpenPage) => Boolean(homePath) && path !== homePath && path !== entryPath
export const goHome = () => relaunch(homePath)

/**
 * Returns the address of the page that a link or a QR code has opened at launch. After the user has opened the home
 * page, the result is empty.
 */
export const launchPageUrl = () => (showsHomeButton(openPages[0]) ? openPages[0].url : '')

/** The platform's name. Empty until it is known. */
export const appTitle = shallowRef('')
// Platform rule: once the platform's name is known, pages show it instead of their titles in `pages.ts`.
export const pageTitle = ({ title, entry }: OpenPage) => title || appTitle.value || (entry.title ?? 'Quelmio')

/** Returns the page's title in `pages.ts`. Pages that operators design have none. */
export const titleForUrl = (url: string) => registry.get(splitUrl(url.replace(/^\//, ''))[0])?.title ?? ''

/** The loaded component of a page. `pullDown` is only loaded for pages that can be pulled down. */
export type PageCode = [page: { default: Component }, pullDown?: { default: Component }]

/** The code of pages that were open before, by their path. Another import would delay such a page by a frame. */
export const loadedPageCode = new Map<string, PageCode>()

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

/** Closes the top pages. The first page always stays open. */
export function goBack(count = 1) {
  setPages(openPages.slice(0, Math.max(openPages.length - count, 1)), 'slide')
}

/**
 * Removes a page as if it had never opened. The pages that it has replaced open again. If no page is left below, the
 * home page opens.
 */
export function dropPage(page: OpenPage) {
  const place = openPages.indexOf(page)
  if (place < 0) return
  const below = openPages.slice(0, place)
  const before = [...below, ...recreatePages(page.replaced).filter((one) => !isSame(one, below.at(-1)))]
  setPages([...(before.length ? before : recreatePages([homePath])), ...openPages.slice(place + 1)], 'slide')
}

/** All addresses of the home page count as the same page, because shared links also contain the sender's id. */
const isSame = (one: OpenPage, other?: OpenPage) =>
  one.url === other?.url || (one.path === homePath && other?.path === homePath)

function put(url: string, pagesBelow: OpenPage[], move: typeof lastTransition = 'swap'): boolean {
  const page = createPage(url)
  if (!page) return false
  // If the same page is directly below, replace both. Otherwise going back would show the outdated one.
  const below = move === 'swap' && isSame(page, pagesBelow.at(-1)) ? pagesBelow.slice(0, -1) : pagesBelow
  if (topPage()?.touched) page.replaced = openPages.filter((one) => !below.includes(one)).map((one) => one.url)
  setPages([...below, page], move)
  return true
}

/** Leaves out unknown addresses. */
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
    handlers: { show: new Set(), hide: new Set(), pullDown: new Set(), scroll: new Set(), listReload: new Set() },
    popups: shallowReactive([]),
    closers: new Set(),
    formRows: 0,
    typed: new Set(),
  }) as OpenPage
}
let lastId = 0

/**
 * The animation of the last page change. "slide": the pages slide over each other. "swap": the new page fades in, so
 * that a bottom menu on both pages seems to stay in place. Undefined: no animation, at launch or if the browser has
 * just shown its own, as iPhones do when the user swipes from the edge.
 */
export let lastTransition: 'slide' | 'swap' | undefined

let pagesChanged = () => {}
/** There is only one handler: a second call replaces the first one. */
export function onPagesChanged(handler: () => void) {
  pagesChanged = handler
}

export function setPages(pages: OpenPage[], move: typeof lastTransition) {
  lastTransition = openPages.length ? move : undefined
  openPages.splice(0, openPages.length, ...pages)
  updateVisibility()
  pagesChanged()
}

let appInFront = true

/** Emits `show` or `hide` for each page that was uncovered or covered. */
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

/** Calls the page's handlers. If one of them throws, the error is reported, and the others still run. */
export function emitPageEvent<E extends keyof PageEvents>(page: OpenPage, event: E, ...told: PageEvents[E]) {
  return [...page.handlers[event]].map((handler) => {
    try {
      return (handler as Handler<E>)(...told)
    } catch (error) {
      return reportError(error)
    }
  })
}

let setUpPage = (_: OpenPage) => {}

/** Sets the function that runs before the setup of every page. */
export function onEveryPage(handler: typeof setUpPage) {
  setUpPage = handler
}

export function beforePageSetup(page: OpenPage) {
  page.userWaits = true
  setUpPage(page)
}

export function afterPageSetup(page: OpenPage) {
  page.loaded = true
  updateVisibility()
}

export const pageKey: InjectionKey<OpenPage> = Symbol('page')
