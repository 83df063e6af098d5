import { watchEffect } from 'vue'
import { appTitle, onEveryPage } from '@/platform/pageStack'
import { requireSignIn } from './session'
import { appState } from './state'
import { words } from './words'

/** Gives every page its colours and, where only members may use it, the sign-in. Called once, before the first page. */
export function setUpEveryPage() {
  onEveryPage((page) => {
    page.barColor = page.entry.barColor ?? words.bgc
    // The operator's text colour suits the operator's own bar colour, so the usual bar doesn't take it.
    page.barText = page.entry.barText ?? (page.barColor ? words.textc : undefined)
    if (page.entry.forMembers) requireSignIn(page)
  })
  watchEffect(() => {
    appTitle.value = appState.appInfo.name || words.sysname || ''
  })
}
