/*
 * Starts the app. `launch` restores the storage, reads the launch link, installs the global
 * handlers, registers the pages and mounts the root component, in this order. It doesn't wait for
 * `onLaunch` itself: the loaders of the feature pages do, so the app can mount meanwhile. Modules
 * run in import order, so the import below runs before the others.
 */
import './platform/oldPhones'
import { createApp, watch } from 'vue'
import { homePage } from '@/app/links'
import { signInPage } from '@/app/session'
import App from './App.vue'
import { setUpEveryPage } from './app/everyPage'
import { onHide, onLaunch, storeInviter } from './app/launch'
import { refusalHandlers } from './app/refusals'
import { offerPhoneBinding } from './parts/popups/bindPhone'
import { getLaunchLink, hideLaunchScreen, onForegroundChange, onLink, stayAboveKeyboard } from './platform/device'
import { manageFocus } from './platform/focus'
import { openInitialPages } from './platform/history'
import { type PageEntry, topPage } from './platform/pageStack'
import { retryPicturesWhenOnline } from './platform/pictures'
import { parseQuery, splitUrl } from './platform/query'
import { restoreStorage } from './platform/storage'
import { ignoreHurriedTaps, markPressed } from './platform/taps'
import { reloadOnMissingCode } from './platform/update'
import './tokens.css'
import './looks.css'

/** A page with all shared components, for development. Users can't open it. */
const samples: PageEntry = { path: 'parts', title: '零件', component: () => import('./parts/samples/AllParts.vue') }

const areas = import.meta.glob<PageEntry[]>('./features/*/pages.ts', { eager: true, import: 'default' })
const queryOf = (link: string) => parseQuery(splitUrl(link)[1])

async function launch() {
  if (!('ontouchstart' in window)) void import('./platform/mouse').then((its) => its.emulateTouchByMouse())
  if (!CSS.supports('field-sizing', 'content'))
    void import('./platform/growingFields').then((its) => its.autoGrowFields())
  // Storage is read synchronously elsewhere, as in `openChat`, so its records must be back before
  // pages open.
  await restoreStorage()
  const query = queryOf(await getLaunchLink())
  const ready = onLaunch(query)
  storeInviter(query)
  onLink((link) => storeInviter(queryOf(link)))
  // Calls `onHide` only when the app leaves the foreground.
  onForegroundChange((inFront) => inFront || onHide())

  ignoreHurriedTaps()
  markPressed()
  reloadOnMissingCode()
  retryPicturesWhenOnline()
  setUpEveryPage()
  refusalHandlers.set('未绑定手机号', offerPhoneBinding)
  // Loading the code and `ready` run side by side, and `[0]` keeps just the component. If `ready`
  // fails, the page fails to load, too.
  const entries = Object.values(areas)
    .flat()
    .map((entry) => ({ ...entry, component: async () => (await Promise.all([entry.component(), ready]))[0] }))
  // Added after the mapping, so this page doesn't wait for `ready`.
  if (import.meta.env.MODE !== 'production') entries.push(samples)
  // Platform rule: the app always starts with the sign-in page, even for signed-in members.
  openInitialPages(entries, signInPage, homePage)
  createApp(App).mount('#app')
  manageFocus()
  stayAboveKeyboard()
  watch(() => topPage()?.loaded, hideLaunchScreen, { once: true })
}
void launch()
