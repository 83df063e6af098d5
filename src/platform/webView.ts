import { DefaultSystemBrowserOptions, DefaultWebViewOptions, InAppBrowser } from '@capacitor/inappbrowser'
import { stayInForeground } from './device'
import { showMessage } from './prompts'
import { readStorage, writeStorage } from './storage'

declare module './storage' {
  interface Records {
    /**
     * Whether the current member has opened web pages inside the app. The record goes with the member; without it, the
     * next page starts without the cookies of earlier ones.
     */
    webPagesOpened: boolean
  }
}

/**
 * Shows a web page over the app, since many sites refuse to be framed, and waits until it is closed. Pages of others
 * open in the phone's own browser, which names their host, and asks before it tells them anything.
 */
export function showWebPage(address: string, own: boolean) {
  // Older iPhones open no address with characters such as "|", so these are escaped. What is escaped already stays so.
  const url = encodeURI(address).replace(/%25(?=[\da-f]{2})/gi, '%')
  return stayInForeground(async () => {
    const closed = new Promise<void>((done) => void InAppBrowser.addListener('browserClosed', done))
    const opened = own
      ? openInside(url)
      : InAppBrowser.openInSystemBrowser({ url, options: DefaultSystemBrowserOptions })
    await opened
      .then(() => closed)
      // Some browsers can't show a page over another app.
      .catch(() => InAppBrowser.openInExternalBrowser({ url }))
      .catch(() => showMessage('没有能打开网页的浏览器，请先安装一个'))
    InAppBrowser.removeAllListeners()
  })
}

async function openInside(url: string) {
  const clear = !readStorage('webPagesOpened')
  const options = { ...DefaultWebViewOptions, showURL: false, clearCache: clear, clearSessionCache: clear }
  await InAppBrowser.openInWebView({ url, options: { ...options, closeButtonText: '关闭' } })
  writeStorage('webPagesOpened', true)
}
