import type { LooseList, Value } from '@/app/values'

/** The response that the house centre stored at the member's last visit. */
export interface HouseMember {
  avatar?: string
  nickname?: string
  user_set?: LooseList<{ icon?: string; title?: string; link?: string }>
  /** 1: lists of homes have a publish button. */
  storeStatus?: Value
}

declare module '@/platform/storage' {
  interface Records {
    myuse: HouseMember
  }
}
