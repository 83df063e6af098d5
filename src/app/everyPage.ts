import { watchEffect } from 'vue'
import { appTitle, onEveryPage } from '@/platform/pageStack'
import { requireSignIn } from './session'
import { appState } from './state'
import { words } from './words'

/**
 * Sets up what all pages share: the bar colours, the app's title, and the sign-in for members' pages. Call it once,
 * before the first page opens.
 */
export function setUpEveryPage() {
  onEveryPage((page) => {
    page.barColor = page.entry.barColor ?? words.bgc
    // The operator's text colour is only readable on a coloured bar, not on the default one.
    page.barText = page.entry.barText ?? (page.barColor ? words.textc : undefined)
    if (page.entry.forMembers) requireSignIn(page)
  })
  watchEffect(() => {
    appTitle.value = appState.appInfo.name || words.sysname || ''
  })
}
