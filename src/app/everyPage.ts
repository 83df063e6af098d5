import { watchEffect } from 'vue'
import { appTitle, onEveryPage } from '@/platform/pageStack'
import { requireSignIn } from './session'
import { appState } from './state'
import { words } from './words'

/** What all pages inherit. Called once, before the first page. */
export function inheritBehaviour() {
  onEveryPage((page) => {
    page.barColor = page.entry.barColor ?? words.bgc
    // The operator chooses it for a ground of their own.
    page.barText = page.entry.barText ?? (page.barColor ? words.textc : undefined)
    if (page.entry.forMembers) requireSignIn(page)
  })
  watchEffect(() => {
    appTitle.value = appState.appInfo.name || words.sysname || ''
  })
}
