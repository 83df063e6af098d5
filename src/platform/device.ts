import { App } from '@capacitor/app'
import { Clipboard } from '@capacitor/clipboard'
import { Capacitor, CapacitorCookies } from '@capacitor/core'
import { SplashScreen } from '@capacitor/splash-screen'

export const platformName = Capacitor.getPlatform() as 'ios' | 'android' | 'web'
export const isPhone = platformName !== 'web'

/** Width and height in px of the frame that the app is drawn in. */
export function windowSize() {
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
export function onFrontChange(handler: (inFront: boolean) => void) {
  let inFront = true
  document.addEventListener('visibilitychange', () => {
    const visible = document.visibilityState === 'visible'
    if (visible === inFront || (!visible && ownScreens > 0)) return
    inFront = visible
    handler(visible)
  })
}

/** Runs something that covers the app with a screen of the phone (camera, dialler) without its counting as leaving. */
export async function withoutLeaving<T>(run: () => Promise<T>): Promise<T> {
  ownScreens++
  try {
    return await run()
  } finally {
    ownScreens--
  }
}

/** Has a browser ask before a reload, or whatever else ends the app, while something would be lost. */
export function askBeforeEnd(wouldLose: () => boolean) {
  addEventListener('beforeunload', (event) => {
    // A number to dial ends nothing, though browsers announce it so.
    if (ownScreens || !wouldLose()) return
    event.preventDefault()
    // Engines before Chromium 119 ask only for this.
    event.returnValue = true
  })
}

/** The user has come back from another app, which says nothing: what it was asked for may have happened. */
export class NoAnswer extends Error {}

/** Rejects when the user has come back from another app and its answer doesn't follow. */
export async function backWithoutAnswer(): Promise<never> {
  do await once(document, 'visibilitychange')
  while (document.visibilityState !== 'visible')
  await new Promise((waited) => setTimeout(waited, 3000))
  throw new NoAnswer('back without an answer')
}

/** Servers send numbers as text or as they are. */
export const dial = (number: string | number) => openElsewhere(`tel:${encodeURIComponent(String(number).trim())}`)

let handedOver = ''

/** Hands a link to another app of the phone, once until that has opened; a web page opens in a new window. */
export function openElsewhere(link: string) {
  if (link === handedOver) return
  handedOver = link
  void withoutLeaving(async () => {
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
export function openOutside(address: string) {
  // A phone opens no window without a tap, and hands over whatever would take the app's place.
  if (isPhone) location.assign(address)
  else window.open(address, '_blank', 'noopener')
}

/** What servers have kept in the app about its user. Web pages over it forget in `webView.ts`. */
export const clearCookies = () => CapacitorCookies.clearAllCookies()

/** Where a page has come by plain http, a browser has only an older way. Rejects when nothing was copied. */
export async function copyText(string: string) {
  if (isPhone || navigator.clipboard) return Clipboard.write({ string })
  const field = Object.assign(document.createElement('textarea'), { value: string })
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  if (!isCopied) throw new Error('not copied')
}

/**
 * The link that started the app: on a phone one of its own, in a browser the address. It counts once: where pages are in the
 * history already, the app has only loaded anew.
 */
export async function launchLink() {
  if (history.state) return ''
  return isPhone ? ((await App.getLaunchUrl())?.url ?? '') : location.hash
}

/** A link has brought the running app to the front. */
export const onLink = (handler: (link: string) => void) => void App.addListener('appUrlOpen', ({ url }) => handler(url))

/** The picture that a phone shows until the first page has been drawn. */
export const hideLaunchScreen = () => void SplashScreen.hide()
