import { DefaultSystemBrowserOptions, DefaultWebViewOptions, InAppBrowser } from '@capacitor/inappbrowser'
import { stayInForeground } from './device'
import { showAlert } from './prompts'
import { readStorage, writeStorage } from './storage'

declare module './storage' {
  interface Records {
    /**
     * Whether the current member has opened web pages inside the app. The record is removed when the member signs out.
     * Without it, the next web page starts without cookies.
     */
    webPagesOpened: boolean
  }
}

/**
 * Shows a web page over the app, because many sites can't be shown in a frame. Waits until the user closes it. Pages of
 * other owners open in the phone's browser, which shows their host and protects the user's data.
 */
export function showWebPage(address: string, own: boolean) {
  // Older iPhones open no address with characters such as "|", so escape them. Existing escapes stay as they are.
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
      .catch(() => showAlert('没有能打开网页的浏览器，请先安装一个'))
    InAppBrowser.removeAllListeners()
  })
}

async function openInside(url: string) {
  const clear = !readStorage('webPagesOpened')
  const options = { ...DefaultWebViewOptions, showURL: false, clearCache: clear, clearSessionCache: clear }
  await InAppBrowser.openInWebView({ url, options: { ...options, closeButtonText: '关闭' } })
  writeStorage('webPagesOpened', true)
}
