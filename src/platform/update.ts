import {
  AppUpdate,
  AppUpdateAvailability,
  AppUpdateResultCode,
  FlexibleUpdateInstallStatus,
} from '@capawesome/capacitor-app-update'
import { platformName } from './device'
import { openPages } from './pageStack'
import { showModal } from './prompts'
import { hasUnsentText } from './typedText'

/** Only Android's app store can load a new version while the app runs. */
export const canUpdate = platformName === 'android'

export async function loadUpdate(): Promise<'none' | 'ready' | 'failed'> {
  const { updateAvailability, flexibleUpdateAllowed } = await AppUpdate.getAppUpdateInfo()
  if (updateAvailability !== AppUpdateAvailability.UPDATE_AVAILABLE || !flexibleUpdateAllowed) return 'none'
  const outcome = new Promise<'none' | 'ready' | 'failed'>((done) => {
    void AppUpdate.addListener('onFlexibleUpdateStateChange', ({ installStatus }) => {
      if (installStatus === FlexibleUpdateInstallStatus.DOWNLOADED) done('ready')
      if (installStatus === FlexibleUpdateInstallStatus.FAILED) done('failed')
      if (installStatus === FlexibleUpdateInstallStatus.CANCELED) done('none')
    })
  })
  // Android asks the user first.
  const { code } = await AppUpdate.startFlexibleUpdate()
  if (code === AppUpdateResultCode.CANCELED) return 'none'
  return code === AppUpdateResultCode.OK ? outcome : 'failed'
}

/**
 * Reloads the app in a browser if the server has a newer version, because the server no longer has the remaining code
 * of the old one. If the user first wants to send typed text, returns true and doesn't reload.
 */
export async function reloadIfOutdated() {
  const reply = await fetch(location.pathname, { cache: 'no-store' }).catch(() => undefined)
  const newest = new DOMParser().parseFromString((await reply?.text()) ?? '', 'text/html')
  const [now, before] = [newest, document].map((page) => page.querySelector('script[type=module]')?.getAttribute('src'))
  if (!now || now === before) return false
  const text = '应用有新版本，重新加载后才能打开。还没有提交的内容会丢失，现在重新加载吗？'
  const asks = openPages.some(hasUnsentText)
  if (asks && !(await showModal({ title: '友情提示', text, cancel: '稍后', confirm: '重新加载' }))) return true
  // Clear the typed fields, so that the browser doesn't also warn about unsent text.
  for (const page of openPages) page.typed.clear()
  location.reload()
  return new Promise<never>(() => {})
}

/** Reloads an outdated app when it can't load more of its code, such as the code of the picture viewer. */
export const reloadOnMissingCode = () => addEventListener('vite:preloadError', () => void reloadIfOutdated())

/** Restarts the app with the new version. */
export const applyUpdate = () => AppUpdate.completeFlexibleUpdate()
