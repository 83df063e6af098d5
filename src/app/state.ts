import { reactive } from 'vue'
import type { AgencyData, CustomerService, MemberInfo, PlatformInfo } from './records'
import type { Id } from './values'

/** What pages share in memory; screens follow it. A launch begins with what the last one has left in storage. */
export const appState = reactive({
  /** The platform's settings; in storage `platformInfor`. */
  appInfo: {} as PlatformInfo,
  /** What the floating button is and does; in storage `CustomerService`. */
  customerService: undefined as CustomerService | undefined,
  /** The agent who runs the city, once known; in storage `agencyData`, both written by `keepAgent`. */
  agent: undefined as AgencyData | undefined,
  /** The agent's id, which every request carries. A link may name it before the rest of the agent's record is known. */
  aid: '' as Id,
  /** The member who is signed in, or whose sign-in has expired; in storage `userinfo`, both written by `keepMember`. */
  member: undefined as MemberInfo | undefined,
  /** Where the platform's icons are, once the server has said so; in storage under the same name. */
  imgPrefix: '',
  /** False while a store reviews the app: publishing pages show nothing then. */
  mayPublish: true,
})
