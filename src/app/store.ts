import { reactive } from 'vue'
import type { PlatformInfor } from './records'

/** What pages share in memory; screens follow it. Each launch starts from these values. */
export const store = reactive({
  appInfo: {} as PlatformInfor,
  /** The platform's own share texts. */
  mpshareInfo: {} as ShareInfo,
  /** False while a store reviews the app: publishing pages show nothing then. */
  isWxAudit: true,
})

export interface ShareInfo {
  title?: string
  desc?: string
  img?: string
  /** The page that a share leads to, with its query. */
  mpurl?: string
  cleanheadid?: number | string
}
