import { App } from '@capacitor/app'
import { Clipboard } from '@capacitor/clipboard'
import { Capacitor, CapacitorCookies } from '@capacitor/core'
import { SplashScreen } from '@capacitor/splash-screen'

export const platformName = Capacitor.getPlatform() as 'ios' | 'android' | 'web'
export const isNativeApp = platformName !== 'web'

/** Width and height in px of the frame that the app is drawn in. */
export function frameSize() {
  return { width: document.body.clientWidth, height: document.body.clientHeight }
}

/** Keeps the frame above the keyboard, on phones that lay it over the page in place of making the page smaller. */
export function stayAboveKeyboard() {
  const visible = window.visualViewport
  visible?.addEventListener('resize', () => {
    const covered = innerHeight - visible.height * visible.scale
    document.body.style.height = covered > 100 ? `${visible.height}px` : ''
    scrollTo(0, 0)
    document.activeElement?.scrollIntoView({ block: 'nearest' })
  })
}

let ownScreens = 0

/** Calls back when the app leaves the front and when it returns; a chooser that the app itself opened doesn't count. */
export function onForegroundChange(handler: (inFront: boolean) => void) {
  let inFront = true
  document.addEventListener('visibilitychange', () => {
    const visible = document.visibilityState === 'visible'
    if (visible === inFront || (!visible && ownScreens > 0)) return
    inFront = visible
    handler(visible)
  })
}

/** Runs something that covers the app with a screen of the phone (camera, dialler) without its counting as leaving. */
export async function stayInForeground<T>(run: () => Promise<T>): Promise<T> {
  ownScreens++
  try {
    return await run()
  } finally {
    ownScreens--
  }
}

/** Has a browser ask before a reload, or whatever else ends the app, while something would be lost. */
export function confirmBeforeUnload(wouldLose: () => boolean) {
  addEventListener('beforeunload', (event) => {
    // Browsers also send this event for a link that dials a number, which doesn't end the app.
    if (ownScreens || !wouldLose()) return
    event.preventDefault()
    // Chromium before 119 asks only if this is set.
    event.returnValue = true
  })
}

/** The user has come back from another app without its answer: what was asked of it may have happened. */
export class NoAppResponse extends Error {}

/** Rejects when the user has come back from another app and its answer doesn't follow. */
export async function rejectOnReturn(): Promise<never> {
  do await once(document, 'visibilitychange')
  while (document.visibilityState !== 'visible')
  await new Promise((waited) => setTimeout(waited, 3000))
  throw new NoAppResponse('back without an answer')
}

export const dial = (number: string | number) => openInOtherApp(`tel:${encodeURIComponent(String(number).trim())}`)

let handedOver = ''

/**
 * Opens a link in another app of the phone, and a web page in a new window. A hurried second tap on it does nothing.
 */
export function openInOtherApp(link: string) {
  if (link === handedOver) return
  handedOver = link
  void stayInForeground(async () => {
    window.open(link, link.startsWith('http') ? '_blank' : '_self')
    await new Promise((opened) => setTimeout(opened, 1000))
    handedOver = ''
    while (document.visibilityState !== 'visible') await once(document, 'visibilitychange')
  })
}

function once(target: EventTarget, event: string) {
  return new Promise((done) => target.addEventListener(event, done, { once: true }))
}

/** Opens a web address outside the app: in the phone's browser, or in a tab of its own. */
export function openInBrowser(address: string) {
  // Phones open no window without a tap, but hand an address to the browser if it would take the app's place.
  if (isNativeApp) location.assign(address)
  else window.open(address, '_blank', 'noopener')
}

/**
 * Deletes the cookies that servers have set in the app. Those of web pages shown over it are deleted in `webView.ts`.
 */
export const clearCookies = () => CapacitorCookies.clearAllCookies()

/**
 * Copies a text, and rejects when that fails. Browsers offer the clipboard only to pages that came by https, so others
 * copy in the older way.
 */
export async function copyText(string: string) {
  if (isNativeApp || navigator.clipboard) return Clipboard.write({ string })
  const field = Object.assign(document.createElement('textarea'), { value: string })
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  if (!isCopied) throw new Error('not copied')
}

/**
 * The link that started the app: on a phone a link of its own, in a browser the address. After a mere reload, when the
 * history knows the open pages already, there is none.
 */
export async function getLaunchLink() {
  if (history.state) return ''
  return isNativeApp ? ((await App.getLaunchUrl())?.url ?? '') : location.hash
}

/** Calls back when a link brings the running app to the front, or opens in the browser tab that shows the app. */
export function onLink(handler: (link: string) => void) {
  if (isNativeApp) void App.addListener('appUrlOpen', ({ url }) => handler(url))
  // The app's own history entries have a state, that of a link has none.
  else addEventListener('popstate', ({ state }) => state || handler(location.hash))
}

/** Hides the picture that a phone shows until the first page has been drawn. */
export const hideLaunchScreen = () => void SplashScreen.hide()
