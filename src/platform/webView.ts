import { DefaultSystemBrowserOptions, DefaultWebViewOptions, InAppBrowser } from '@capacitor/inappbrowser'
import { withoutLeaving } from './device'

/**
 * Shows a web page over the app: many sites refuse to be framed. Ends when it is closed. Pages of others open in the phone's
 * own browser, which names their host, and asks before it tells them anything.
 */
export function showWebPage(url: string, own: boolean) {
  return withoutLeaving(async () => {
    const closed = new Promise<void>((done) => void InAppBrowser.addListener('browserClosed', done))
    if (own) {
      const options = { ...DefaultWebViewOptions, showURL: false, clearCache: false, clearSessionCache: false }
      await InAppBrowser.openInWebView({ url, options: { ...options, closeButtonText: '关闭' } })
    } else await InAppBrowser.openInSystemBrowser({ url, options: DefaultSystemBrowserOptions })
    await closed
    InAppBrowser.removeAllListeners()
  })
}
