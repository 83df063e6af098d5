import { DefaultWebViewOptions, InAppBrowser } from '@capacitor/inappbrowser'
import { withoutLeaving } from './device'

/** Shows a web page over the app, in a view of the phone's own: many sites refuse to be framed. Ends when it is closed. */
export function showWebPage(url: string) {
  return withoutLeaving(async () => {
    const options = { ...DefaultWebViewOptions, showURL: false, clearCache: false, clearSessionCache: false }
    const closed = new Promise<void>((done) => void InAppBrowser.addListener('browserClosed', done))
    await InAppBrowser.openInWebView({ url, options: { ...options, closeButtonText: '关闭' } })
    await closed
    InAppBrowser.removeAllListeners()
  })
}
