import { App } from '@capacitor/app'
import { Clipboard } from '@capacitor/clipboard'
import { Capacitor, CapacitorCookies } from '@capacitor/core'
import { SplashScreen } from '@capacitor/splash-screen'

export const platformName = Capacitor.getPlatform() as 'ios' | 'android' | 'web'
export const isNativeApp = platformName !== 'web'

/** Returns the size in px of the app's frame, which can be smaller than the window. */
export function frameSize() {
  return { width: document.body.clientWidth, height: document.body.clientHeight }
}

/**
 * On some phones, the keyboard covers the page instead of making it smaller. There, this function shrinks the app's
 * frame.
 */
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

/**
 * Calls `handler` when the app leaves the foreground, and when it returns. Screens that the app itself has opened, such
 * as a file chooser, don't count.
 */
export function onForegroundChange(handler: (inFront: boolean) => void) {
  let inFront = true
  document.addEventListener('visibilitychange', () => {
    const visible = document.visibilityState === 'visible'
    if (visible === inFront || (!visible && ownScreens > 0)) return
    inFront = visible
    handler(visible)
  })
}

/**
 * Runs an action that covers the app, such as opening the camera or the dialler. This doesn't count as leaving the app.
 */
export async function stayInForeground<T>(run: () => Promise<T>): Promise<T> {
  ownScreens++
  try {
    return await run()
  } finally {
    ownScreens--
  }
}

/** Makes the browser ask the user before it reloads or closes the app, if `wouldLose` returns true. */
export function confirmBeforeUnload(wouldLose: () => boolean) {
  addEventListener('beforeunload', (event) => {
    // Browsers also fire this event for a link that dials a number, which doesn't close the app.
    if (ownScreens || !wouldLose()) return
    event.preventDefault()
    // Chromium before 119 asks only if this is set.
    event.returnValue = true
  })
}

/** The user has returned from another app, which sent no response. The app may still have done what was asked. */
export class NoAppResponse extends Error {}

/** Rejects 3 s after the user has returned from another app. Until then, its response may still arrive. */
export async function rejectOnReturn(): Promise<never> {
  do await once(document, 'visibilitychange')
  while (document.visibilityState !== 'visible')
  await new Promise((waited) => setTimeout(waited, 3000))
  throw new NoAppResponse('back without an answer')
}

export const dial = (number: string | number) => openInOtherApp(`tel:${encodeURIComponent(String(number).trim())}`)

let handedOver = ''

/** Opens a link in another app, or a web page in a new window. A second tap within a second does nothing. */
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

export function openInBrowser(address: string) {
  // On phones, `window.open` works only during a tap. `location.assign` always works: the app stays open, and the
  // address opens in the phone's browser.
  if (isNativeApp) location.assign(address)
  else window.open(address, '_blank', 'noopener')
}

/**
 * Deletes the cookies that servers have set in the app. For the cookies of web pages shown over the app, see
 * `webView.ts`.
 */
export const clearCookies = () => CapacitorCookies.clearAllCookies()

/**
 * Rejects if the text can't be copied. Browsers offer the clipboard only to https pages, so other pages use the older
 * `execCommand`.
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
 * Returns the link that started the app: on phones a link to the app, in browsers the address. After a reload, it is
 * empty, because the browser's history already contains the open pages.
 */
export async function getLaunchLink() {
  if (history.state) return ''
  return isNativeApp ? ((await App.getLaunchUrl())?.url ?? '') : location.hash
}

/** Calls `handler` when a link brings the running app to the foreground, or opens in the app's browser tab. */
export function onLink(handler: (link: string) => void) {
  if (isNativeApp) void App.addListener('appUrlOpen', ({ url }) => handler(url))
  // The app's own history entries have a state. The entry of a link has none.
  else addEventListener('popstate', ({ state }) => state || handler(location.hash))
}

export const hideLaunchScreen = () => void SplashScreen.hide()
