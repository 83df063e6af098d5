import {
  AppUpdate,
  AppUpdateAvailability,
  AppUpdateResultCode,
  FlexibleUpdateInstallStatus,
} from '@capawesome/capacitor-app-update'
import { platformName } from './device'

/** Android's store loads a new version while the app runs; elsewhere the phone or the browser sees to updates itself. */
export const canUpdate = platformName === 'android'

/** Looks for a new version and loads it; returns what became of it. */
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
  // Android first asks the user.
  const { code } = await AppUpdate.startFlexibleUpdate()
  if (code === AppUpdateResultCode.CANCELED) return 'none'
  return code === AppUpdateResultCode.OK ? outcome : 'failed'
}

/**
 * In a browser the app may have been renewed on its server since it was loaded: then its other pages can't be fetched any more,
 * and it loads itself anew.
 */
export async function reloadIfRenewed() {
  const reply = await fetch(location.pathname, { cache: 'no-store' }).catch(() => undefined)
  const newest = new DOMParser().parseFromString((await reply?.text()) ?? '', 'text/html')
  const [now, before] = [newest, document].map((page) => page.querySelector('script[type=module]')?.getAttribute('src'))
  if (now && now !== before) location.reload()
}

/** Restarts the app in the loaded version. */
export const applyUpdate = () => AppUpdate.completeFlexibleUpdate()
