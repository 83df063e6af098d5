import type { Id, LooseList } from '@/app/values'

/** What the house centre knows of the member; kept from its last visit on. */
export interface HouseMember {
  avatar?: string
  nickname?: string
  user_set?: LooseList<{ icon?: string; title?: string; link?: string }>
  /** 1: lists of homes offer to publish one. */
  storeStatus?: Id
}

declare module '@/platform/storage' {
  interface Records {
    myuse: HouseMember
  }
}
