import { reactive } from 'vue'
import type { AgencyData, CustomerService, MemberInfo, PlatformInfo } from './records'
import type { Value } from './values'

/** The state that all pages share. At launch, it is filled from storage. */
export const appState = reactive({
  /** The platform's settings, stored as `platformInfor`. */
  appInfo: {} as PlatformInfo,
  /** The settings of the customer service button, stored as `CustomerService`. */
  customerService: undefined as CustomerService | undefined,
  /** The city agent, undefined until known. `keepAgent` also stores it as `agencyData`. */
  agent: undefined as AgencyData | undefined,
  /** The agent's id, which every request sends. A link may set it before `agent` is known. */
  aid: '' as Value,
  /** The signed-in member, also after the sign-in has expired. `storeMember` also stores it as `userinfo`. */
  member: undefined as MemberInfo | undefined,
  /** The start of all icon addresses. Empty until the server has sent it. */
  imgPrefix: '',
  /** False while an app store reviews the app. Publishing pages stay empty then. */
  mayPublish: true,
})
