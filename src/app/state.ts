import { reactive } from 'vue'
import type { AgencyData, CustomerService, MemberInfo, PlatformInfor, ShareInfo } from './records'

/** What pages share in memory; screens follow it. Each launch starts from these values. */
export const appState = reactive({
  /** The platform's settings, once this launch has got them; those of the last one are in storage, as `platformInfor`. */
  appInfo: {} as PlatformInfor,
  /** Likewise, what the floating button is and does. */
  customerService: undefined as CustomerService | undefined,
  /** Who runs the city, also in storage as `agencyData`; written by `keepAgent`. */
  agent: undefined as AgencyData | undefined,
  /** Who is signed in, and whether they hold the membership card; written by `keepMember`. */
  member: undefined as MemberInfo | undefined,
  /** The platform's own share texts. */
  mpshareInfo: {} as ShareInfo,
  /** False while a store reviews the app: publishing pages show nothing then. */
  mayPublish: true,
})
